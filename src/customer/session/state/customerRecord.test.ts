import type { CustomerData } from '@/api'
import { expect, it } from 'vitest'
import { recordValues } from './customerRecord'
import { formatPhoneNumber, getLoginTypeByLogin } from './phone'

type Name = keyof typeof recordValues

const read = (name: Name, record: Partial<CustomerData> | null) => recordValues[name](record as CustomerData | null)

it.each<{ name: Name; record: Partial<CustomerData> | null; value: unknown }>([
  { name: 'login', record: null, value: '' },
  { name: 'vipStatus', record: {}, value: 0 },
  { name: 'isEmailConfirmed', record: null, value: false },
  { name: 'lastDepositedSystemId', record: {}, value: null },
  { name: 'verificationStatus', record: null, value: undefined },
  { name: 'affiliatePartnerStatus', record: null, value: 'NO' },
  { name: 'priceChangePolicy', record: { priceChangePolicy: 'UNDEFINED' }, value: 'ALLOW_CHANGES' },
  { name: 'priceChangePolicy', record: { priceChangePolicy: 'DENY_CHANGES' }, value: 'DENY_CHANGES' },
  { name: 'videoVerificationStatusExpiration', record: { videoVerificationStatusExpiration: 0 }, value: null },
  { name: 'videoVerificationStatusExpiration', record: { videoVerificationStatusExpiration: 5 }, value: 5000 },
  { name: 'defaultHistoryFilterOption', record: { historyFilterOptions: null }, value: null },
  { name: 'personalLink', record: {}, value: '' },
  { name: 'haveValidEmailValue', record: { email: "o'neil@mail.example" }, value: true },
  { name: 'haveValidEmailValue', record: { email: 'a..b@mail.example' }, value: false },
  { name: 'phone', record: null, value: { prefix: '7', suffix: '' } },
  { name: 'phone', record: { phone: '+79120000001' }, value: { prefix: '7', suffix: '9120000001' } },
  { name: 'phoneDecoded', record: { phone: '7912一一00001' }, value: { prefix: '7', suffix: '912**00001' } },
  { name: 'phoneDecodedString', record: { phone: 'N/A' }, value: '' },
  { name: 'phoneDecodedString', record: { phone: '+7912一一00001' }, value: '+7912**00001' },
  { name: 'phoneDecodedString', record: { phone: '+35799000001' }, value: '+35799000001' },
  { name: 'phoneDecodedString', record: null, value: '' },
])('$name of $record is $value', ({ name, record, value }) => {
  expect(read(name, record)).toEqual(value)
})

it.each([
  { name: 'mine.example', link: 'https://mine.example' },
  { name: 'http://mine.example', link: 'http://mine.example' },
])('the customer’s own domain $name opens as $link', ({ name, link }) => {
  const personalDomainData = { name } as CustomerData['personalDomainData']
  expect(read('personalLink', { personalDomainData })).toBe(link)
})

it.each([
  { login: 'c1@example.test', type: 'EMAIL' },
  { login: '9120000001', type: 'PHONE' },
  { login: '912000000', type: 'ACCOUNT' },
])('takes the login $login for $type', ({ login, type }) => {
  expect(getLoginTypeByLogin(login)).toBe(type)
})

it('writes a phone in one piece', () => {
  expect([formatPhoneNumber({ prefix: '7', suffix: '9120000001' }), formatPhoneNumber()]).toEqual(['+79120000001', ''])
})
