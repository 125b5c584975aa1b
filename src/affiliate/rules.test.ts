/*
 * Checks the rules of the affiliate pages that need no store or server: plain data goes into a
 * function and the result is compared. The translator used here returns the key with its
 * parameters, so a test sees which key was chosen and not its wording.
 */
import { ReferralStatus, type Referral, type ReferralReward, type ReferralRewardLevel } from '@/api'
import type { Translate } from '@/core/app/i18n'
import { describe, expect, it } from 'vitest'
import { describeOperation } from './operations/describeOperation'
import { buildAffiliateLink } from './partner/formats'
import { getDateRangeFilterOptions } from './partner/periods'
import { toFriendAvatar } from './referral/friends/friends'
import { formatReferralRewardRows, getReferralRewardTitle } from './referral/rewardTexts'
import { getRegistrationRows, getUsedCodes } from './registrations/rows'

const $t: Translate = (key, parameters) => [key, ...Object.values(parameters ?? {})].join(' ')
const reward = (rewardType: string, count: number): ReferralReward => ({
  rewardType,
  count,
  nominalValue: 1,
  amount: count,
})

// Both dates are awkward for counting months back: 31 April does not exist and a `Date` would roll
// it over into May, and from January the months fall in the year before.
it.each([
  { today: new Date(2024, 4, 31), months: ['m04/2024', 'm03/2024', 'm02/2024'], first: '4/2024' },
  { today: new Date(2024, 0, 1), months: ['m12/2023', 'm11/2023', 'm10/2023'], first: '12/2023' },
])('offers the days and the months $months', ({ today, months, first }) => {
  const options = getDateRangeFilterOptions($t, today)
  expect(options.map(({ value }) => value)).toEqual(['1', '3', '7', '15', '30', ...months])
  expect(options[5]?.label).toBe(`DUV2_DATE_RANGE_FILTER_PERMONTH ${first}`)
})

it.each(['https://go.example', 'https://go.example/'])('builds the partner link on %s', (base) => {
  expect(buildAffiliateLink({ base, login: '7' })).toBe('https://go.example/?wm=7')
})

it('leaves the zeros of an operation blank, but for its balance', () => {
  const amounts = { debit: 9, credit: 0, pendingDebit: 0, pendingCredit: 0.5, balance: 0, pendingBalance: 12.5 }
  // The hole skips the first row, which is not compared. Of the three zeros, credit and pending
  // debit turn blank and only the balance reads '0'.
  const [, ...rows] = describeOperation({ date: 0, typeId: 5, ...amounts }, $t)
  expect(rows.map(({ value }) => value)).toEqual(['Unexpected operation type', '', '0.5', '12.5', '', '0'])
})

describe('registrations', () => {
  // Null and the empty string both count as '-', which makes two customers for each of the two
  // codes.
  const customers = ['A', null, 'A', ''].map((bonusCode) => ({ login: 'secret', bonusCode, createdAt: 0 }))

  it('offers each code once', () => expect(getUsedCodes(customers)).toEqual(['A', '-']))

  it.each(['A', '-'])('numbers the rows of "%s" downwards, and names nobody', (code) => {
    // `toEqual` fails on an extra key, so a login that slipped into a row would show.
    expect(getRegistrationRows(customers, code)).toEqual([2, 1].map((number) => ({ number, code, time: '' })))
  })
})

describe('rewards', () => {
  it.each([
    ['FREESPIN', 21, 'DUV2_BONUSES_COMPLEX_FREESPIN_ONE_TITLE 21'],
    ['FREEBET', 3, 'DUV2_BONUSES_COMPLEX_FREEBET_TWO_TITLE 3'],
    ['FREEBET', 112, 'DUV2_BONUSES_COMPLEX_FREEBET_MANY_TITLE 112'],
    ['FREEBET', 0, '0'],
    ['CASH', 1, ''],
  ])('%s × %i reads "%s"', (type, count, title) => {
    // Russian forms go by the last digits: 21 takes ONE and 3 takes TWO, but 112 ends in 12 and
    // takes MANY. Zero and a reward type without a title return before a form is chosen.
    expect(getReferralRewardTitle(reward(type, count), $t, 'ru_RU')).toBe(title)
  })

  it("lists the friend's rewards, whether they come as a list or alone", () => {
    const playerReward = [reward('FREEBET', 9)]
    // The cast lets in shapes whatever the types say: a lone reward, a deposit that is no number
    // and reads 0, and a level without rewards, which gives no row.
    const levels = [
      {
        depositAmount: '1000',
        rewardAmount: { playerReward, referralReward: [reward('FREESPIN', 5), reward('FREEBET', 1)] },
      },
      { depositAmount: 'much', rewardAmount: { playerReward, referralReward: reward('FREEBET', 2) } },
      { depositAmount: 5, rewardAmount: null },
    ] as unknown as ReferralRewardLevel[]
    const rows = formatReferralRewardRows(levels, $t, (amount) => `${amount}₽`, 'ru_RU')
    // Strips the translation keys: 'DUV2_REFFERAL_PROGRAM_DEPOSIT_FROM 1000₽' is left as '1000₽'.
    const withoutKeys = rows.map((row) => `${row.deposit} ${row.reward}`.replace(/DUV2\w+ /g, ''))
    expect(withoutKeys).toEqual(['1000₽ 5', '1000₽ 1', '0₽ 2'])
  })
})

it.each([
  { own: { lastName: ' ' }, place: 10, avatar: { name: 'ася', initials: 'а-', colorId: 1, amount: undefined } },
  { own: { firstName: null }, place: 9, avatar: { name: undefined, colorId: 10, status: 'waiting' } },
  {
    own: { status: ReferralStatus.AVAILABLE, playerReward: reward('FREEBET', 0) },
    avatar: { status: 'bonus', amount: undefined },
  },
  {
    own: { status: ReferralStatus.COMPLETED, playerReward: reward('FREEBET', 3) },
    avatar: { status: 'done', amount: 3 },
  },
])('draws a friend as $avatar', ({ own, place = 0, avatar }) => {
  // `own` is spread last to override the defaults. The friend's own reward of 7 must not appear as
  // the amount, which is the inviting customer's.
  const friend: Referral = {
    customerId: 1,
    status: ReferralStatus.PENDING,
    firstName: 'ася',
    lastName: 'Т.',
    registrationDate: null,
    requirements: null,
    referralReward: reward('FREEBET', 7),
    playerReward: null,
    playerRewardOptions: null,
    ...own,
  }
  expect(toFriendAvatar(friend, place)).toMatchObject(avatar)
})
