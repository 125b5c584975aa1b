// The store with the application's own client and a local back end.
import { getApiClient, GqlApiServiceSuspendedError } from '@/api/client'
import { resetRootStore } from '@/core/app/stores/modules'
import { useAuthStore } from '@/core/app/stores/session'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { Deferred, noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { FormFieldsError } from '@/core/utils/form'
import { AlreadyCarriedOutError, OutcomeUnknownError, useCustomerFinanceStore, useUserStore } from '@/customer/session'
import { usePinCodeModule } from '@/customer/session/pin/pinCode.module'
import { useAnalytics } from '@/device/services/analytics'
import { useAppsFlyer } from '@/device/services/attribution'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { Customer } from '../../../backend/customers.ts'
import { paymentsOf } from '../../../backend/payments/book.ts'
import { createRandom } from '../../../backend/random.ts'
import { useDepositBonusStore } from '../deposit-bonus/depositBonus.store'
import { DEPOSIT_BONUS_NONE_SELECTED, PaymentsProcedureAction } from '../records'
import { useCustomerAtTheTill } from '../testing/customerAtTheTill'
import { log } from './listActions'
import { usePaymentsModule, type PaymentsContext } from './payments.module'
import { isPinCodeNeeded } from './submitActions'

const { settle, backend, sent, cancels } = useCustomerAtTheTill()

let state: PaymentsContext['state']
let actions: PaymentsContext['actions']
let customer: Customer
let booked: () => number[]

// The customer may have payments from the start. `before` counts them, so `booked` lists the
// amounts that a test has added. It reads the back end's book anew at each call and shows what the
// server did, whatever the store believes.
beforeEach(() => {
  ;({ state, actions } = usePaymentsModule())
  customer = backend().world.customers.find('1000001')!
  const before = paymentsOf(customer).length
  booked = () =>
    paymentsOf(customer)
      .slice(before)
      .map(({ amount }) => amount)
})

/** Only what is in the device's storage is left. */
async function restart() {
  // Work under way has to end before its store is reset. Afterwards `state` and `actions` are
  // fetched again, since the old ones belong to the former store.
  await settle()
  resetRootStore()
  ;({ state, actions } = usePaymentsModule())
}

async function logInAnew() {
  await settle()
  await useUserStore().signOut()
  await settle()
  await useUserStore().auth({ username: '1000001', password: 'Pass-1234' })
  await settle()
}

let clock = 0
/**
 * System and schema are those of the form open at the moment of the call, so a form has to be
 * loaded first. `ts` grows with each request: two tries with the same values differ in it, and
 * have to be recognised as one payment all the same.
 */
const requestOf = (values: Record<string, unknown>) => ({
  action: PaymentsProcedureAction.SUBMIT,
  payload: {
    ts: (clock += 1),
    paymentSystemId: state.currentPaymentSystem?.paymentSystemId ?? '',
    schemaId: state.currentPaymentSystem?.schemaId ?? '',
    formParams: Object.entries(values).map(([key, value]) => ({ key, value })),
  },
})
const deposit = (values: Record<string, unknown>) => actions.submitDeposit(requestOf(values))
const withdraw = (values: Record<string, unknown>) => actions.submitWithdrawal(requestOf(values))
const toWallet = (amount: number) => ({ amount: String(amount), cupurse: '+7912***0001' })
const byPhone = { amount: '500', bank: 'harbour', phone: { prefix: '7', suffix: '9120000001' } }
const newCard = { cardnumber: '4300000000001111', cardholder: 'A B', expiration: '12/34', cvc: '123' }

/**
 * `times: 1` spends the mishap on the next request of that operation, so the try after it gets
 * through.
 */
const breakNext = (kind: 'lost' | 'offline' | 'http503', operation = 'doSubmitWithdrawal') =>
  backend().mishaps.add({ kind, operation, times: 1 })
const answerNext = (operation: string, answer: unknown) =>
  backend().mishaps.add({ kind: 'answer', operation, answer, times: 1 })
const refuseNext = (errorCode: string) =>
  answerNext('doSubmitWithdrawal', { errors: [{ extensions: { errorCode, message: 'No' } }] })
const answerWithdrawal = (data: object) =>
  answerNext('doSubmitWithdrawal', { data: { mutations: { finance: { withdrawal: { submit: { ts: 1, data } } } } } })

const countSubmits = () => sent().filter((body) => body.includes('doSubmitWithdrawal')).length

/**
 * `times` is the total of withdrawals sent so far, not of those to come: after one in a
 * `beforeEach`, the next is awaited with 2.
 */
async function untilSent(times = 1) {
  // Else the answer may be there before the test goes on.
  backend().mishaps.add({ kind: 'slow', operation: 'doSubmitWithdrawal', ms: 50, times: 1 })
  // `void` makes the flush count as false, so the wait goes on until the count is reached, and
  // each round pushes out what the client is still holding back.
  await vi.waitUntil(() => countSubmits() >= times || void getApiClient().flush(), { interval: 0 })
}

async function openNewCardStep(amount = '1000') {
  await actions.loadDepositSystem('card')
  await deposit({ amount, card: 'to_empty', cust_bcodes: '-1' })
}

describe('one tap is one payment', () => {
  beforeEach(() => actions.loadWithdrawalSystem('wallet'))

  it('while the first is under way', async () => {
    // `Promise.all` would reject if either call did, so the second tap is passed over in silence.
    await Promise.all([withdraw(toWallet(100)), withdraw(toWallet(200))])
    expect(booked()).toEqual([100])
    expect(useCustomerFinanceStore().balance).toBe(customer.balance)
  })

  it.each(['lost', 'offline', 'http503'] as const)(
    'when the connection is %s and the customer tries again',
    async (kind) => {
      const resolver = vi.fn<() => Promise<void>>(async () => {})
      getApiClient().setConnectionErrorResolver(resolver)
      breakNext(kind)
      await expect(withdraw(toWallet(100))).rejects.toBeInstanceOf(OutcomeUnknownError)
      await settle()
      // One request and an untouched resolver show that the client does not repeat a payment by
      // itself.
      expect(countSubmits()).toBe(1)
      expect(resolver).not.toHaveBeenCalled()
      expect(useCustomerFinanceStore().balance).toBe(customer.balance)

      // Also from a page that was opened anew, whose form lists its fields in another order.
      await actions.loadWithdrawalSystem('wallet')
      const again = withdraw({ cupurse: toWallet(100).cupurse, amount: '100' })
      // All three kinds end alike, whether or not the first try reached the book: one booking of
      // 100, and this error in place of a plain success.
      await expect(again).rejects.toBeInstanceOf(AlreadyCarriedOutError)
      expect(booked()).toEqual([100])
    },
  )

  it('when the keyboard has put a blank behind a text, but not at the second try', async () => {
    // Bodies without a field list give an empty array, which `flatMap` drops. The pattern stops at
    // the first `]`, so no value in these forms may contain one.
    const forms = () => sent().flatMap((body) => /"formParams":(\[.*?\])/.exec(body)?.[1] ?? [])
    const form = { ...toWallet(100), comment: ' ', isMain: true }
    breakNext('lost')
    await withdraw({ ...form, cupurse: `${form.cupurse} ` }).catch(noop)
    await expect(withdraw(form)).rejects.toBeInstanceOf(AlreadyCarriedOutError)
    const asMeant = Object.entries(form).map(([key, value]) => ({ key, value }))
    // The blank behind the purse is cut off before sending, so both tries carry the same values. A
    // text that is nothing but a blank stays as it is, and `true` stays a boolean.
    expect(forms().map((text) => JSON.parse(text) as unknown)).toEqual([asMeant, asMeant])
    expect(booked()).toEqual([100])
  })

  it('when the second try is turned away at the door, which says nothing about the first', async () => {
    breakNext('lost')
    await withdraw(toWallet(100)).catch(noop)
    refuseNext('SERVICE_SUSPENDED')
    // The refusal concerns the second try alone, so what gets told is that the first is still
    // open. It also stays remembered, or the third try would book another 100.
    await expect(withdraw(toWallet(100))).rejects.toBeInstanceOf(OutcomeUnknownError)
    await withdraw(toWallet(100)).catch(noop)
    expect(booked()).toEqual([100])

    // The third try was answered, so nothing is open any more and the same refusal is now told as
    // what it is.
    refuseNext('SERVICE_SUSPENDED')
    await expect(withdraw(toWallet(100))).rejects.toBeInstanceOf(GqlApiServiceSuspendedError)
  })

  it('when the second try is asked for the PIN code', async () => {
    breakNext('lost')
    await withdraw(toWallet(100)).catch(noop)
    refuseNext('PIN_CODE_VERIFICATION_NEEDED')
    // This refusal comes through unchanged although the first outcome is open, because the
    // customer must enter the code to get on. The next try still adds no booking.
    await expect(withdraw(toWallet(100))).rejects.toSatisfy(isPinCodeNeeded)
    await withdraw(toWallet(100)).catch(noop)
    expect(booked()).toEqual([100])
  })

  it('when the first was answered with nothing of use', async () => {
    answerWithdrawal({})
    await expect(withdraw(toWallet(100))).rejects.toBeInstanceOf(OutcomeUnknownError)
    await expect(withdraw(toWallet(100))).rejects.toBeInstanceOf(AlreadyCarriedOutError)
    expect(booked()).toEqual([100])
  })

  it('when another payment is made while the first waits for its answer', async () => {
    const [arrived, broken] = [new Deferred(), new Deferred()]
    const send = fetch
    vi.stubGlobal('fetch', async (address: string, init: { body?: string }) => {
      const answer = await send(address, init)
      // The withdrawal has been carried out by now and its answer is held back. Once `arrived` is
      // resolved, later requests pass, so the 200 is answered while the 100 still waits.
      if (!init.body?.includes('doSubmitWithdrawal') || arrived.resolved) return answer
      arrived.resolve()
      await broken.promise
      throw new TypeError('Failed to fetch')
    })
    const first = withdraw(toWallet(100))
    await arrived.promise
    // On the same form a second payment would be passed over while the first is under way; opening
    // it anew lets the 200 go.
    await actions.loadWithdrawalSystem('wallet')
    await withdraw(toWallet(200))
    broken.resolve()
    await expect(first).rejects.toBeInstanceOf(OutcomeUnknownError)

    await expect(withdraw(toWallet(100))).rejects.toBeInstanceOf(AlreadyCarriedOutError)
    expect(booked()).toEqual([100, 200])
  })

  it('when the server may have forgotten the first, until the customer has been sent to the history', async () => {
    breakNext('lost')
    await withdraw(toWallet(100)).catch(noop)
    const { now } = Date
    // Moves the clock on by 11 minutes, or 660,000 ms. `now` was taken out before, since the
    // replaced `Date.now` would otherwise call itself.
    vi.spyOn(Date, 'now').mockImplementation(() => now() + 11 * 60_000)
    // After that time the try ends with an unknown outcome and books nothing. The one after it
    // counts as a payment of its own, hence the second 100.
    await expect(withdraw(toWallet(100))).rejects.toBeInstanceOf(OutcomeUnknownError)
    expect(booked()).toEqual([100])
    await withdraw(toWallet(100))
    expect(booked()).toEqual([100, 100])
  })

  it('and is called done when only the form before it, for another purse, was lost', async () => {
    breakNext('offline')
    await withdraw(toWallet(100)).catch(noop)
    // The form that was cut off left no booking, so the single 100 belongs to the second purse.
    // Another purse is another payment, which is why it ends as done and not as already carried
    // out.
    await withdraw({ ...toWallet(100), cupurse: '+7912***0002' })
    expect(state.isPaymentDone).toBe(true)
    expect(booked()).toEqual([100])
  })

  it('and is not called done twice when forms for two purses were lost in turn', async () => {
    breakNext('lost')
    await withdraw(toWallet(100)).catch(noop)
    breakNext('offline')
    await withdraw({ ...toWallet(100), cupurse: '+7912***0002' }).catch(noop)
    // The first purse was booked, the second was not. The first is still recognised, so the loss
    // of a later form must not push out the memory of an earlier one.
    await expect(withdraw(toWallet(100))).rejects.toBeInstanceOf(AlreadyCarriedOutError)
    expect(booked()).toEqual([100])
  })

  it('and other values, or the same after an answer, are another payment', async () => {
    breakNext('lost')
    await withdraw(toWallet(100)).catch(noop)
    await withdraw(toWallet(200))
    await withdraw(toWallet(200))
    expect(booked()).toEqual([100, 200, 200])
  })

  // The functions in these descriptions read `actions` when they are called, so they also work
  // with the new store after `restart`.
  const bySavedCard = {
    open: () => actions.loadDepositSystem('card'),
    forms: [{ amount: '100', card: 'demo-card-1' }, { cvc: '123' }],
    submit: deposit,
    operation: 'doSubmitDeposit',
  }
  const byNewCard = { ...bySavedCard, forms: [{ amount: '100', card: 'to_empty' }, newCard] }
  const byWallet = {
    open: () => actions.loadWithdrawalSystem('wallet'),
    forms: [toWallet(100)],
    submit: withdraw,
    operation: 'doSubmitWithdrawal',
  }

  const otherPayment = { ...byWallet, forms: [toWallet(200)] }

  async function pay({ open, forms, submit, operation }: typeof bySavedCard | typeof byWallet, isAnswerLost = false) {
    await open()
    for (const form of forms) {
      // The last form completes the payment, so its answer is the one to lose. Set any earlier,
      // the mishap would hit the first form of a card, which uses the same operation.
      if (isAnswerLost && form === forms.at(-1)) breakNext('lost', operation)
      await submit(form)
    }
  }

  it.each([
    { kind: 'a saved card', first: bySavedCard, between: 'opens the form anew', act: settle },
    { kind: 'another card', first: byNewCard, second: bySavedCard, between: 'opens the form anew', act: settle },
    { kind: 'a saved card', first: bySavedCard, between: 'makes another payment', act: () => pay(otherPayment) },
    { kind: 'a new card', first: byNewCard, between: 'starts the application anew', act: restart },
    { kind: 'a wallet', first: byWallet, between: 'starts the application anew', act: restart },
    { kind: 'a saved card', first: bySavedCard, between: 'logs out and in', act: logInAnew },
  ])('when the customer tries it with $kind and $between after a lost answer', async (given) => {
    // Without a `second` the same payment is tried again. With one, the amount goes first by a new
    // card and then by a saved one, and still counts as the same payment.
    const { first, second = first, act } = given
    await expect(pay(first, true)).rejects.toBeInstanceOf(OutcomeUnknownError)
    await act()
    const count = () => booked().filter((amount) => amount === 100).length
    await expect(pay(second)).rejects.toBeInstanceOf(AlreadyCarriedOutError)
    expect(count()).toBe(1)
    // Whoever wants another one can have it.
    await pay(second)
    expect(count()).toBe(2)
    // What is to outlast a restart has to lie in the device's storage. Neither the saved card's id
    // nor the new card's number nor a token may be found there.
    expect(JSON.stringify(localStorage)).not.toMatch(/demo-card|4300000000001111|token-/)
  })

  it('and goes on with the second form when the answer to the first was lost, also over a restart', async () => {
    await actions.loadWithdrawalSystem('phone')
    breakNext('lost')
    await withdraw(byPhone).catch(noop)
    await restart()
    await actions.loadWithdrawalSystem('phone')
    // The repeated first form resolves and leads on to the code, instead of being called carried
    // out, since the first of two steps does not finish the payment.
    await withdraw(byPhone)
    await withdraw({ code: '1234' })
    expect(state.isPaymentDone).toBe(true)
    expect(booked()).toEqual([500])
  })

  it('with a new card, whose number goes only to be tokenised', async () => {
    await openNewCardStep()
    breakNext('lost', 'doSubmitDeposit')
    await deposit(newCard).catch(noop)
    await deposit(newCard)
    expect(state.redirectUrl).toContain('/pay/')
    expect(booked()).toEqual([1000])
    // Two tries, but a single request with the number: the second does not send it to be tokenised
    // again.
    expect(sent().filter((body) => body.includes(newCard.cardnumber))).toEqual([
      expect.stringContaining('/cards/tokenize'),
    ])
    expect(sent().join()).not.toContain('cust_bcodes')
  })

  it('over a thousand payments with answers lost at random', { timeout: 120_000 }, async () => {
    const random = createRandom(17)
    // At most 500 withdrawals of up to 300 take no more than 150,000, so this million keeps them
    // from running short of money.
    backend().world.customers.changeBalance(customer, 1_000_000, Date.now())
    const balanceBefore = customer.balance
    const meant: number[] = []
    let gain = 0
    let unknownOutcomes = 0

    // The client would wait a moment for further operations each time.
    const hurry = setInterval(() => void getApiClient().flush())
    // Tries again until there is an answer, and takes `AlreadyCarriedOutError` for one. A fifth of
    // the tries are broken on average: 0.2 × 0.7 = 14 % as `lost`, 6 % as `offline`. A repeat can
    // be broken too, hence the recursion.
    async function untilAnswered(submit: () => Promise<void>, operation: string): Promise<void> {
      if (random() < 0.2) breakNext(random() < 0.7 ? 'lost' : 'offline', operation)
      const failure = await submit().catch((error: unknown) => error)
      if (!failure || failure instanceof AlreadyCarriedOutError) return
      expect(failure).toBeInstanceOf(OutcomeUnknownError)
      unknownOutcomes += 1
      await untilAnswered(submit, operation)
    }

    try {
      while (meant.length < 1000) {
        // Few amounts, so that equal payments follow each other.
        const amount = 100 * (1 + Math.floor(random() * 3))
        // Blocks of 50 take turns: payments 0 to 49 are deposits, 50 to 99 withdrawals. The form
        // is opened at the start of a block and used for all of it.
        const isDeposit = Math.floor(meant.length / 50) % 2 === 0
        if (meant.length % 50 === 0) {
          await (isDeposit ? actions.loadDepositSystem('card') : actions.loadWithdrawalSystem('wallet'))
        }
        // Noted once, before the first try, so that repeats add nothing to the expected list or
        // balance.
        meant.push(amount)
        gain += isDeposit ? amount : -amount
        if (isDeposit) {
          await untilAnswered(() => deposit({ amount: String(amount), card: 'demo-card-1' }), 'doSubmitDeposit')
          await untilAnswered(() => deposit({ cvc: '123' }), 'doSubmitDeposit')
        } else await untilAnswered(() => withdraw(toWallet(amount)), 'doSubmitWithdrawal')
      }
    } finally {
      clearInterval(hurry)
    }
    // 500 deposits of two forms and 500 withdrawals make 1500 submits. With a fifth of the tries
    // broken, each submit fails 0.25 times on average, so about 375 failures are expected. The
    // bound makes sure that the mishaps really struck.
    expect(unknownOutcomes).toBeGreaterThan(200)
    expect(booked()).toEqual(meant)
    expect(customer.balance).toBe(balanceBefore + gain)
  })
})

describe('an answer belongs to the form that asked', () => {
  it('a late form does not replace the open one', async () => {
    backend().mishaps.add({ kind: 'slow', operation: 'getDepositsSystemInfo', ms: 50, times: 1 })
    const late = actions.loadDepositSystem('card')
    // Sends the first load on its own, so that it is already on its way when the second starts.
    await getApiClient().flush()
    await Promise.all([late, actions.loadWithdrawalSystem('wallet')])
    expect(state.currentPaymentSystem?.id).toBe('wallet')
    expect(state.depositBonusList).toEqual([])
  })

  it('a late failure is not told on the page of another system', async () => {
    answerNext('getDepositsSystemInfo', { errors: [{ extensions: { errorCode: 'CLOSED', message: 'Closed' } }] })
    await Promise.all([actions.loadDepositSystem('card'), actions.loadWithdrawalSystem('wallet')])
    expect(state.currentPaymentSystem?.id).toBe('wallet')
    expect(state.loadingError).toBeNull()
  })

  const shownDialog = () => useDialogsStore().currentDialog?.dialog

  it('elsewhere it changes the balance, and a dialog tells', async () => {
    await actions.loadWithdrawalSystem('wallet')
    const late = withdraw(toWallet(100))
    // Waits until the withdrawal is on its way, so that leaving the form meets the answer and not
    // the sending.
    await untilSent()
    actions.clearCurrentPaymentSystem()
    await late
    expect(state).toMatchObject({ isPaymentDone: false, paymentMessage: '' })
    expect(shownDialog()).toMatchObject({ iconKind: 'success', confirmMessage: 'DUV2_WITHDRAWAL_REQUEST_SUBMITTED' })
    expect(useCustomerFinanceStore().balance).toBe(12_380.5)
    // The profile comes with a reload that `late` does not wait for.
    await settle()
    expect(useUserStore().profileData?.requestedWithdrawals).toMatchObject({ requestedAmount: 100 })
  })

  it('elsewhere a dialog tells of a refusal', async () => {
    await actions.loadWithdrawalSystem('wallet')
    const late = withdraw(toWallet(701))
    await untilSent()
    actions.clearCurrentPaymentSystem()
    await expect(late).rejects.toThrow('отклонил')
    // The page that would show this error has been left, so the dialog is told instead.
    expect(state.paymentError).toBeNull()
    expect(shownDialog()).toMatchObject({
      title: 'DUV2_OPERATION_FAILED',
      confirmMessage: expect.stringContaining('отклонил'),
    })
  })

  it('elsewhere a dialog tells what became of withdrawals that were to be cancelled', async () => {
    await actions.loadWithdrawalSystem('wallet')
    await withdraw(toWallet(100))
    // Two rounds with the same steps: in the first the cancellation is answered; in the second its
    // answer is lost, and the dialog says that the outcome is not known.
    for (const told of [{ iconKind: 'success' }, { confirmMessage: expect.stringContaining('Мы не знаем') }]) {
      const late = actions.cancelRequestedWithdrawals()
      actions.clearCurrentPaymentSystem()
      await late.catch(noop)
      expect(shownDialog()).toMatchObject(told)
      // A dialog left open would still be the current one in the second round.
      useDialogsStore().callAction(shownDialog()!.id, DialogAction.MODAL_CLOSE)
      await settle()
      expect(state.withdrawalStatsData?.requestedCount).toBe(0)
      getApiClient().setConnectionErrorResolver(() => Promise.reject(new Error('Closed')))
      backend().mishaps.add({ kind: 'lost', operation: 'doCancelRequestedWithdrawals' })
    }
  })

  it('after the end of the session it does not even do that', async () => {
    await actions.loadWithdrawalSystem('wallet')
    backend().mishaps.add({ kind: 'slow', operation: 'doSubmitWithdrawal', ms: 100, times: 1 })
    const late = withdraw(toWallet(100))
    await untilSent()
    // The withdrawal is already on its way, so the server books it. With the session gone the
    // store takes nothing from the answer: the balance is 0 and the payment is not called done.
    useAuthStore().forgotSession()
    await late
    expect(booked()).toEqual([100])
    expect(useCustomerFinanceStore().balance).toBe(0)
    expect(state.isPaymentDone).toBe(false)
  })

  it('a late fee is not kept', async () => {
    await actions.loadWithdrawalSystem('card')
    const late = actions.getCompanyFee({ amount: 20_000, paymentSystemId: 'card' })
    actions.clearCurrentPaymentSystem()
    await late
    expect(state.companyFee).toBeNull()
  })

  it('nothing is sent when the form is left while the card is tokenised', async () => {
    await openNewCardStep()
    // A new card is tokenised before the deposit is submitted. The form is left in between, and
    // the call ends without an error and without a booking.
    const left = deposit(newCard)
    actions.clearCurrentPaymentSystem()
    await left
    expect(booked()).toEqual([])
  })

  it('the deletion of a card does not take a payment back to its first step', async () => {
    await actions.loadDepositSystem('card')
    const deletion = actions.deleteCreditCard(state.creditCards[1]!)
    // The deletion may take its card off the list, but must leave the step that the deposit has
    // moved on to.
    await Promise.all([deletion, deposit({ amount: '1000', card: 'demo-card-1' })])
    expect(state.formStep).toBe('CVC')
    expect(state.creditCards).toHaveLength(1)
  })
})

describe('a refusal', () => {
  it('in the shape of an answer is no success, and leaves the choice of a bonus to the next try', async () => {
    await actions.loadWithdrawalSystem('wallet')
    useDepositBonusStore().setBonusSelection(1913)
    // The refusal arrives as data, not in `errors`, and without a code, so it gets the general
    // `PAYMENT_ERROR`. Bonus 1913 stays chosen after it and is cleared by the payment that
    // succeeds.
    answerWithdrawal({ result: 'ERROR', msg: 'Not today' })
    await expect(withdraw(toWallet(100))).rejects.toThrow('Not today')
    expect(state.isPaymentDone).toBe(false)
    expect(state.paymentError?.code.toString()).toBe('PAYMENT_ERROR')
    expect(useDepositBonusStore().selectedBonus).toBe(1913)

    await withdraw(toWallet(100))
    expect(useDepositBonusStore().selectedBonus).toBe(DEPOSIT_BONUS_NONE_SELECTED)
  })

  it('of the card number marks its field, and nothing is submitted', async () => {
    await openNewCardStep()
    const failure = await deposit({ ...newCard, cardnumber: '4222000000000010' }).catch((error: unknown) => error)
    expect(failure).toBeInstanceOf(FormFieldsError)
    expect(failure).toMatchObject({ customErrors: { cardnumber: [{ value: '4222000000000010' }] } })
    expect(state.paymentError).toBeNull()
    expect(booked()).toEqual([])
  })

  it('without a token keeps the number at home', async () => {
    await openNewCardStep()
    answerNext('/api-3/v1/cards/tokenize', { token: '' })
    // The first step has already sent a `doSubmitDeposit`, so what counts is what goes out after
    // this point.
    const before = sent().length
    await deposit(newCard).catch(noop)
    expect(state.paymentError).not.toBeNull()
    expect(sent().slice(before).join()).not.toContain('doSubmitDeposit')
  })

  it('for an ended session goes to the shell', async () => {
    const heard = vi.fn<(payload: unknown) => void>()
    useEventsBus().on(AppBusEvent.API_ERROR, heard)
    await actions.loadWithdrawalSystem('wallet')
    backend().mishaps.add({ kind: 'session-ended' })
    await withdraw(toWallet(100)).catch(noop)
    // The end of the session concerns the whole application: it goes out once on the bus and
    // leaves no error on the payment page.
    expect(heard).toHaveBeenCalledOnce()
    expect(state.paymentError).toBeNull()
  })

  it('for want of the PIN code prepares its screens', async () => {
    // Makes the back end ask for the code when the withdrawal is submitted. That is no failure of
    // the payment: the PIN module is set to `VERIFY`, and `paymentError` stays null.
    customer.pinCode = { code: '135790', askedAtLogin: false }
    await actions.loadWithdrawalSystem('card')
    await withdraw({ amount: '500', card: 'demo-card-1' }).catch(noop)
    expect(usePinCodeModule().state).toMatchObject({ pinCodePlace: 'WITHDRAWAL', step: 'VERIFY' })
    expect(state.paymentError).toBeNull()
    expect(booked()).toEqual([])
  })
})

describe('an unfinished withdrawal', () => {
  // The first form leads to a second that asks for a code. Until that is accepted, the withdrawal
  // is unfinished and can be cancelled.
  beforeEach(async () => {
    await actions.loadWithdrawalSystem('phone')
    await withdraw(byPhone)
  })

  it('is cancelled once, also after a wrong code', async () => {
    await withdraw({ code: '0000' }).catch(noop)
    // A wrong code leaves the withdrawal open, so it can still be cancelled. Two calls at the same
    // time send one request between them.
    await Promise.all([actions.cancelUnfinishedWithdrawal(), actions.cancelUnfinishedWithdrawal()])
    expect(cancels()).toHaveLength(1)
    expect(state.isPaymentDone).toBe(false)
  })

  it('is cancelled when its second form comes after its page was left', async () => {
    await actions.loadWithdrawalSystem('phone')
    const late = withdraw(byPhone)
    await untilSent(2)
    actions.clearCurrentPaymentSystem()
    await late
    // With the page gone, the store cancels by itself when the second form comes in. `late` may
    // end before that request does, hence the wait.
    await settle()
    expect(cancels()).toHaveLength(1)
  })

  it('is cancelled when its last step is refused after its page was left', async () => {
    // The refusal of this wrong code reaches a page that is gone, where nobody can enter another
    // one. The store has to cancel the open withdrawal itself.
    const late = withdraw({ code: '0000' })
    actions.clearCurrentPaymentSystem()
    await late.catch(noop)
    await settle()
    expect(cancels()).toHaveLength(1)
  })

  it('is not cancelled in place of the next one', async () => {
    await actions.loadWithdrawalSystem('wallet')
    // Another system is open now, so this call has nothing to cancel and must not send a request
    // in the name of the wallet.
    await actions.cancelUnfinishedWithdrawal()
    expect(cancels()).toHaveLength(0)
  })

  it.each([false, true])('is not cancelled when it is done, or may be (answer lost: %s)', async (isLost) => {
    // With the answer lost the withdrawal may be done, and here it is: 500 are booked. An unknown
    // outcome is therefore left alone like a finished payment.
    if (isLost) breakNext('lost')
    await withdraw({ code: '1234' }).catch(noop)
    await actions.cancelUnfinishedWithdrawal()
    expect(cancels()).toHaveLength(0)
    expect(booked()).toEqual([500])
  })
})

it('tells what became of a payment before the reloads that follow it are there', async () => {
  await actions.loadWithdrawalSystem('wallet')
  for (const operation of ['getBalance', 'getWithdrawalStats']) {
    backend().mishaps.add({ kind: 'slow', operation, ms: 500 })
  }
  // If the payment waited for the slow reloads, this count would have grown by the time `withdraw`
  // ends. It grows by exactly one after `settle`.
  const loads = backend().journal.count('getWithdrawalStats')
  breakNext('lost')
  await withdraw(toWallet(100)).catch(noop)
  expect(state.paymentError).toBeInstanceOf(OutcomeUnknownError)
  expect(backend().journal.count('getWithdrawalStats')).toBe(loads)
  await settle()
  expect(backend().journal.count('getWithdrawalStats')).toBe(loads + 1)
})

it('does not call it a failure when nobody knows whether the withdrawals were cancelled', async () => {
  await actions.loadWithdrawalSystem('wallet')
  await withdraw(toWallet(100))
  // A deposit form is open when the cancellation fails, so the direction `withdrawal` checked
  // below must come from the cancellation and not from the page.
  await actions.loadDepositSystem('wallet')
  backend().mishaps.add({ kind: 'lost', operation: 'doCancelRequestedWithdrawals' })
  getApiClient().setConnectionErrorResolver(() => Promise.reject(new Error('Closed')))
  await actions.cancelRequestedWithdrawals().catch(noop)
  await settle()
  expect(state.paymentError).toMatchObject({ name: 'OutcomeUnknownError' })
  expect(state.paymentErrorDirection).toBe('withdrawal')
  // The back end did cancel and the answer alone was lost, so the reload brings a count of 0.
  expect(state.withdrawalStatsData?.requestedCount).toBe(0)
  expect(useCustomerFinanceStore().balance).toBe(customer.balance)
})

describe('a deposit that arrives', () => {
  async function payBySavedCard(values: Record<string, string>) {
    await actions.loadDepositSystem('card')
    await deposit({ card: 'demo-card-1', ...values })
    await deposit({ cvc: '123' })
  }

  // The bonus equals the amount up to a limit of 10,000, which 12,000 exceeds; 400 is too little
  // to earn it. The wager bonus is granted together with earnings and not without.
  it.each([
    { amount: '400', earned: 0 },
    { amount: '700', earned: 700 },
    { amount: '12000', earned: 10_000 },
  ])('of $amount earns $earned with the doubling bonus', async ({ amount, earned }) => {
    const before = customer.bonusBalances.SBC
    await payBySavedCard({ amount, cust_bcodes: 'FIRST100' })
    expect(customer.bonusBalances.SBC - before).toBe(earned)
    expect(customer.bonuses.includes('sbc-wager')).toBe(earned > 0)
  })

  it('is reported to the analytics with the next balance', async () => {
    const report = vi.spyOn(useAnalytics(), 'makeDeposit').mockReturnValue()
    vi.spyOn(useAppsFlyer(), 'trackDeposit').mockResolvedValue()
    await payBySavedCard({ amount: '800' })
    // The report waits for a balance, so one is loaded here. The comparison with the whole list of
    // calls also shows that the deposit is reported once.
    await useCustomerFinanceStore().loadData()
    expect(report.mock.calls).toMatchObject([[{ systemAmount: 800, paymentSystemId: 'card', firstDeposit: false }]])
  })
})

it('loads a list once in a while, and again after a failure or a login', async () => {
  vi.spyOn(log, 'error').mockReturnValue()
  answerNext('getDepositSystemsList', { errors: [{ extensions: { errorCode: 'CLOSED', message: 'Closed' } }] })
  await actions.loadDepositSystems()
  expect(state.loadingError?.message).toBe('Closed')
  await actions.loadDepositSystems()
  // The failure left no stamp, so the second call asked again; this third one finds a fresh list
  // and sends nothing. The journal counts one because the mishap answered the first call.
  await actions.loadDepositSystems()
  expect(state.loadingError).toBeNull()
  expect(backend().journal.count('getDepositSystemsList')).toBe(1)

  useEventsBus().emit(AppBusEvent.USER_LOGIN, {})
  await actions.loadDepositSystems()
  expect(backend().journal.count('getDepositSystemsList')).toBe(2)
})

it('does not go on asking for an identification that the customer has passed', async () => {
  const { identification } = customer
  // The back end now answers with a code and a message, for which `loadWithdrawalSystems` sets the
  // stamp to null. That is why the next load asks again at once and finds the code gone.
  Object.assign(customer, { withdrawalError: 'IDENT_NEEDED', identification: { ...identification, canGamble: false } })
  await actions.loadWithdrawalSystems()
  expect(state.errorCode).toBe('IDENT_NEEDED')
  Object.assign(customer, { identification })
  await actions.loadWithdrawalSystems()
  expect(state.errorCode).toBeNull()
})

it('does not keep what arrives after the end of its session', async () => {
  backend().mishaps.add({ kind: 'slow', ms: 50 })
  const late = Promise.all([actions.loadWithdrawalSystems(), actions.loadWithdrawalStats()])
  // The requests must be out before the session ends, since it is their late answers that have to
  // be dropped.
  await getApiClient().flush()
  useAuthStore().forgotSession()
  await late
  expect(state).toMatchObject({
    withdrawalCategories: [],
    lastWithdrawalSystemsRequest: null,
    withdrawalStatsData: null,
  })
})

it('takes a form whose schema cannot be read for a failed load', () => {
  vi.spyOn(log, 'error').mockReturnValue()
  // A lone brace is not valid JSON. The call does not throw: no form is kept, and the page learns
  // of it from `loadingError`.
  actions.setFormData({ formStep: 'INITIAL', uiFormSchema: null, formValidationSchema: '{' })
  expect(state.formSchema).toBeNull()
  expect(state.loadingError).not.toBeNull()
})

it('forgets a waiting withdrawal when the PIN screens are left', () => {
  // Puts a withdrawal in place as if it waited for the code. Leaving the PIN screens through their
  // own module must clear it here too.
  usePaymentsModule().mutations.setSubmitData(requestOf(toWallet(100)))
  usePinCodeModule().actions.abandon()
  expect(state.submitData).toBeNull()
})

it('keeps nothing of a customer over a logout', async () => {
  vi.spyOn(logger, 'error').mockReturnValue()
  backend().world.customers.changeBalance(customer, 20_000, Date.now())
  await Promise.all([
    actions.loadDepositSystems(),
    actions.loadWithdrawalSystems(),
    actions.loadWithdrawalSystem('card'),
  ])
  await withdraw({ amount: '20000', card: 'demo-card-1' })
  // Read before the logout, so that its absence afterwards means that it was removed.
  expect(localStorageManager.getItem('nettoAmount')).toBe('17052')
  usePaymentsModule().mutations.setSubmitData(requestOf(toWallet(100)))

  await useUserStore().signOut()
  expect(state).toMatchObject({
    submitData: null,
    currentPaymentSystem: null,
    withdrawalCategories: [],
    taxAmount: null,
  })
  // The stamp has to go together with the list: left alone, it would make the emptied list count
  // as fresh.
  expect(state.lastDepositSystemsRequest).toBeNull()
  expect(state.depositCategories).toEqual([])
  expect(localStorageManager.getItem('nettoAmount')).toBeFalsy()
})
