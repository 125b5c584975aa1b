/*
 * Feeds `withBankAppField` a deposit form and compares the fields that come back, with the
 * device's answer replaced by a stub. The wallet's form is loaded through the store to have a real
 * shape; its id and fields are then overwritten for the case at hand.
 */
import { assert, expect, it, vi } from 'vitest'
import * as phone from '@/device/phone'
import { isDepositPaymentSystem } from '../records'
import { useCustomerAtTheTill } from '../testing/customerAtTheTill'
import { withBankAppField } from './bankApp'
import { usePaymentsModule } from './payments.module'

useCustomerAtTheTill()

it.each([
  { id: 'depetsupissberpay', app: 'installed', ask: () => Promise.resolve(true), value: 'true' },
  { id: 'depetsupissberpay', app: 'missing', ask: () => Promise.resolve(false), value: 'false' },
  { id: 'depetsupissberpay', app: 'unknown', ask: () => Promise.reject(new Error('No answer')), value: 'false' },
  { id: 'wallet', app: 'installed', ask: () => Promise.resolve(true), value: '' },
])('the form of $id says "$value" when the bank application is $app', async ({ id, ask, value }) => {
  vi.spyOn(phone, 'isAppInstalled').mockImplementation(ask)
  const { state, actions } = usePaymentsModule()
  await actions.loadDepositSystem('wallet')
  const system = state.currentPaymentSystem
  const amount = system?.uiFormSchema?.fields[0]
  assert(isDepositPaymentSystem(system) && amount)

  // The amount has to come back as it was in all four cases, so the device's answer may go into
  // the `sberpay` field alone.
  const fields = [amount, { ...amount, id: 'sberpay', defaultValue: '' }]
  const { uiFormSchema } = await withBankAppField({ ...system, id, uiFormSchema: { order: [], fields } })
  expect(uiFormSchema?.fields).toMatchObject([amount, { id: 'sberpay', defaultValue: value }])
})
