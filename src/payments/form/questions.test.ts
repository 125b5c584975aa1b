// What stands between the tap and the payment. Each question is asked, and closing it sends nothing.
import type { PaymentBonus } from '@/api'
import { getApiClient } from '@/api/client'
import { onPage } from '@/core/app/testing/onPage'
import { DialogAction } from '@/core/app/ui-state/dialogs'
import { noop } from '@/core/async'
import type { FormValues } from '@/forms/engine/schema'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { addPayment } from '../../../backend/payments/book.ts'
import { useDepositBonusStore } from '../deposit-bonus/depositBonus.store'
import { useWithdrawalPage } from '../run/useWithdrawalPage'
import { usePaymentsModule } from '../store/payments.module'
import { useCustomerAtTheTill } from '../testing/customerAtTheTill'
import { answerDialog, openPage } from '../testing/openPage'
import { usePaymentForm } from './usePaymentForm'
import { useWithdrawalsCancelling } from './useWithdrawalsCancelling'

const { settle, backend, holdAnswer } = useCustomerAtTheTill()
const { CONFIRM, MODAL_CLOSE, ADDITIONAL_BUTTON } = DialogAction

it("sends a withdrawal with a fee only after the customer's yes", async () => {
  const customer = backend().world.customers.find('1000001')!
  // The balance has to cover the 20,000 asked for below, as a withdrawal above it is refused
  // before any question comes.
  backend().world.customers.changeBalance(customer, 20_000, Date.now())
  const { page } = await openPage('/withdrawals/card', useWithdrawalPage)
  await vi.waitFor(() => expect(page.isLoading.value).toBe(false))

  // The counts add up over the rounds, since the journal is not cleared between them: closing
  // leaves it at 0, and the yes then makes it 1.
  for (const [action, sent] of [
    [MODAL_CLOSE, 0],
    [CONFIRM, 1],
  ] as const) {
    // Not awaited yet: handleSubmit settles only after the dialog is answered, so awaiting it here
    // would hang the test.
    const paying = page.handleSubmit({ amount: '20000', card: 'demo-card-1' })
    await answerDialog('DUV2_WITHDRAWAL_COMPANY_FEE_TITLE', action)
    await paying
    expect(backend().journal.count('doSubmitWithdrawal')).toBe(sent)
  }
})

describe('a deposit', () => {
  const submit = vi.fn<(values: FormValues) => void>()

  async function press(formData: FormValues, path = '/deposits/card') {
    // Stands in for the drawn form with just the two methods that usePaymentForm calls. Without
    // errors in its output, handleSubmit gets as far as the questions.
    const form = {
      getCurrentOutput: () => ({ formData, errors: null, customErrors: null, field: '' }),
      focusByName() {},
    }
    const options = { form: shallowRef(form), isPending: () => false, enteredValues: () => ({}), submit }
    const { page, countNavigations } = await openPage(path, () => usePaymentForm(options))
    await page.handleSubmit()
    return countNavigations()
  }

  // The spy is shared by the whole block, so its calls are cleared before each test; within a test
  // they add up over the rounds.
  beforeEach(async () => {
    submit.mockReset()
    await usePaymentsModule().actions.loadDepositSystem('card')
    await settle()
  })

  it.each([
    { choice: 'that is too small for its bonus', bonus: '1913', text: 'DUV2_DEPOSIT_BONUS_MODAL_MIN_AMOUNT_MESSAGE' },
    { choice: 'for which no bonus was chosen', bonus: '', text: 'DUV2_DEPOSIT_BONUS_CONFIRM_MESSAGE' },
  ])("$choice goes out only after the customer's yes", async ({ bonus, text }) => {
    // With code 1913 the 600 is measured against that bonus's minimum, while an empty code leads
    // to the question about paying without a bonus.
    const values = { amount: '600', cust_bcodes: bonus }
    for (const [action, sent] of [
      [MODAL_CLOSE, 0],
      [CONFIRM, 1],
    ] as const) {
      // confirmWithoutBonus sets this status as soon as it asks, even if the dialog is then
      // closed. Clearing it lets the second round meet the question again.
      usePaymentsModule().mutations.setSelectedBonusModalStatus(false)
      const pressing = press(values)
      await answerDialog(text, action)
      await pressing
      expect(submit).toHaveBeenCalledTimes(sent)
    }
  })

  // The wanted bonus can come from the store or from campaignId in the address; both rows name
  // 1901, which this method does not offer.
  it.each([
    { who: 'the customer', chosen: 1901, path: '/deposits/wallet' },
    { who: 'the address', chosen: undefined, path: '/deposits/wallet?campaignId=1901' },
  ])('by a method without the bonus that $who wants goes out only after a yes', async ({ chosen, path }) => {
    await usePaymentsModule().actions.loadDepositSystem('wallet')
    const bonuses = useDepositBonusStore()
    bonuses.setPaymentBonuses([
      { campaignId: 1901, campaignName: '<b>First step</b>', imgUrl: '/a.svg' } as PaymentBonus,
    ])
    // Sent adds up while navigations are counted for each opened page: the yes sends once, and the
    // additional button sends nothing more but goes back to the list.
    for (const [action, sent, navigations] of [
      [MODAL_CLOSE, 0, 0],
      [CONFIRM, 1, 0],
      [ADDITIONAL_BUTTON, 1, 1],
    ] as const) {
      // Set anew in each round because the additional button stores the wanted bonus. In the
      // second row it is undefined, so the address alone names the bonus, and the final 1901 shows
      // that the id was carried over from there.
      bonuses.setBonusSelection(chosen)
      const pressing = press({ amount: '3000' }, path)
      // The campaign name reaches the dialog escaped, so its tag is looked for as plain
      // characters.
      await answerDialog('&lt;b&gt;First step', action)
      expect(await pressing).toBe(navigations)
      expect(submit).toHaveBeenCalledTimes(sent)
    }
    // The list of methods goes on with it.
    expect(bonuses.selectedBonus).toBe(1901)
  })
})

describe('before requested withdrawals come back', () => {
  // Books the withdrawal directly in the backend, so the store knows nothing of it until the stats
  // are loaded.
  const request = (amount: number) =>
    addPayment(backend().world.customers.find('1000001')!, {
      direction: 'WITHDRAWAL',
      systemId: 'card',
      amount,
      status: 'PAY_WAITING',
      date: Date.now(),
    })

  it('their sum is loaded, though an earlier load hangs and ends later', async () => {
    const { state, actions } = usePaymentsModule()
    request(300)
    const held = holdAnswer('getWithdrawalStats')
    const earlier = actions.loadWithdrawalStats()
    // The first answer is made before the 5,000 is requested, so it knows only the 300. Released
    // last, it must not replace the newer 300 + 5,000 = 5,300.
    await held.answered
    request(5000)

    const { used } = onPage(useWithdrawalsCancelling)
    await used.ask()
    held.release()
    await earlier
    expect(used.phase.value).toBe('asking')
    expect(state.withdrawalStatsData?.requestedAmount).toBe(5300)
  })

  it('a sum that is told only afterwards does not take the notice of their return away', async () => {
    const { state, actions } = usePaymentsModule()
    request(300)
    await actions.loadWithdrawalStats()
    backend().mishaps.add({ kind: 'slow', operation: 'getWithdrawalStats', ms: 300 })
    const late = actions.loadWithdrawalStats()
    await getApiClient().flush()
    expect(await actions.cancelRequestedWithdrawals()).toMatchObject({ totalAmount: 300 })
    await late
    // The late stats must not bring the count to 0 although the money is back: without requested
    // withdrawals the form drops the block together with its notice.
    expect(state.withdrawalStatsData?.requestedCount).toBe(1)
  })

  // A rejected load ends the wait at once; one that never settles is given up after 5,000 ms, the
  // loadingTimeout of useWithdrawalsCancelling.
  it.each([
    { load: 'is lost', answer: () => Promise.reject(new Error('Lost')), after: 0 },
    { load: 'hangs', answer: () => new Promise<void>(noop), after: 5000 },
  ])('the question comes though that load $load, and a second tap starts nothing', async (row) => {
    vi.useFakeTimers()
    const load = vi.spyOn(usePaymentsModule().actions, 'loadWithdrawalStats').mockImplementation(row.answer)
    const { ask, phase } = onPage(useWithdrawalsCancelling).used
    void ask()
    // The first call sets the phase to cancelling before its first await, so this one returns at
    // the guard and load is called once.
    void ask()
    // Kept for later, so that the expectations run after the real timers are back and a failing
    // one cannot leave fake timers to other tests.
    const before = phase.value
    await vi.advanceTimersByTimeAsync(row.after)
    vi.useRealTimers()
    expect(before).toBe('cancelling')
    expect(phase.value).toBe('asking')
    expect(load).toHaveBeenCalledOnce()
  })
})
