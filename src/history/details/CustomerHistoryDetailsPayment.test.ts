/*
 * Mounts the payment details with a payment that is still processing and checks which title they
 * show. The two cases differ in one field, `debit` or `credit`, so the side of the sum alone has
 * to decide the wording.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { AccountHistoryObjectType, AccountHistoryStatus, type ExtendedAccountHistoryItem } from '@/api'
import CustomerHistoryDetailsPayment from './CustomerHistoryDetailsPayment.vue'

it.each([
  { name: 'withdrawal', sum: { debit: 500 }, isToldOfWithdrawal: true },
  { name: 'deposit', sum: { credit: 500 }, isToldOfWithdrawal: false },
])('a $name on its way is called a withdrawal: $isToldOfWithdrawal', ({ sum, isToldOfWithdrawal }) => {
  const transaction: Partial<ExtendedAccountHistoryItem> = {
    objectType: AccountHistoryObjectType.PAYMENT,
    status: AccountHistoryStatus.PAY_PROCESSING,
    withdrawCancellable: false,
    ...sum,
  }
  // `$t` gives back its key, so the expectation looks for the key itself and needs no
  // translations.
  const view = mount(CustomerHistoryDetailsPayment, {
    props: { transaction: transaction as ExtendedAccountHistoryItem },
    global: { mocks: { $t: (key: string) => key, $formatMoney: String } },
  })
  expect(view.text().includes('DUV2_TRANSACTION_WITHDRAWAL_PENDING_TITLE')).toBe(isToldOfWithdrawal)
})
