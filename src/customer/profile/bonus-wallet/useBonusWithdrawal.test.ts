/*
 * Drives a bonus withdrawal from its confirmation to the closing of its result, with a stub in
 * place of the transfer. A Deferred holds the answer back, so each test decides when the transfer
 * succeeds or fails and what happens meanwhile. Results are read from the page itself or, for
 * failures and pages that were left, from the shared dialogs store.
 */
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { Deferred } from '@/core/async'
import { OutcomeUnknownError } from '@/customer/session'
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { useProfileInTests } from '../testing/profileForTests'
import { CurrentModal, useBonusWithdrawal } from './useBonusWithdrawal'

const { openPage } = useProfileInTests()

/**
 * Stops at the question: withdrawBonus has stored the operation and the amount, and the transfer
 * is not called before confirm.
 */
function begin() {
  const answer = new Deferred<number>()
  const wallet = { money: '1 500 ₽', withdraw: vi.fn(() => answer.promise), reload: vi.fn() }
  const { page, leave } = openPage(() => useBonusWithdrawal(() => wallet.money, wallet.reload))
  page.withdrawBonus(wallet.withdraw)
  return { page, wallet, answer, leave }
}

it('withdraws and reloads nothing when the confirmation is closed', () => {
  const { page, wallet } = begin()
  page.close()
  expect(wallet.withdraw).not.toHaveBeenCalled()
  expect(wallet.reload).not.toHaveBeenCalled()
})

it('withdraws once, and shows the success after the answer, with the amount that was credited', async () => {
  const { page, wallet, answer } = begin()
  const running = page.confirm()
  expect(page.currentModal.value).toBe(CurrentModal.CONFIRM)
  // Closing hides the question but does not stop the transfer. The second withdrawBonus and
  // confirm return at once because isRunning is set, so the amount from before the fall to 0
  // stays.
  page.close()
  wallet.money = '0 ₽'
  page.withdrawBonus(wallet.withdraw)
  void page.confirm()

  expect(page.amount.value).toBe('1 500 ₽')
  answer.resolve(4000)
  await running
  expect(wallet.withdraw).toHaveBeenCalledOnce()
  expect(page.currentModal.value).toBe(CurrentModal.BONUS)
  expect(page.amount.value).toMatch(/^4\s000\s₽$/)
})

it.each([
  { failure: new Error('Nothing was moved'), title: 'DUV2_DEPOSIT_ERROR' },
  { failure: new OutcomeUnknownError(), title: 'JS_CAPTION_ATTENTION' },
])('puts "$title" in the place of the question, and reloads when that is closed', async ({ failure, title }) => {
  const { page, wallet, answer } = begin()
  const running = page.confirm()
  answer.reject(failure)
  await flushPromises()
  expect(page.currentModal.value).toBe(CurrentModal.NONE)
  expect(useDialogsStore().currentDialog?.dialog.title).toBe(title)

  // confirm waits for this dialog to be closed before it calls onEnd, so awaiting it any earlier
  // would block the test.
  useDialogsStore().closeAllDialogs()
  await running
  expect(wallet.reload).toHaveBeenCalledOnce()
})

it('tells of the success also on the next page', async () => {
  const { page, answer, leave } = begin()
  void page.confirm()
  // With the page gone its own success window cannot be seen, so the credited amount has to appear
  // in a shared dialog.
  leave()
  answer.resolve(4000)
  await flushPromises()
  expect(useDialogsStore().currentDialog?.dialog.confirmMessage).toMatch(/^4\s000\s₽$/)
})
