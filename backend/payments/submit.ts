// A payment from its first form to its end.
import type { BankCard, SubmitPaymentRequest, SubmitWithdrawalResult } from '@/api'
import { keptFor, Refusal, type Call } from '../area.ts'
import { takePinCheck } from '../entrance/pinChecks.ts'
import type { Session } from '../sessions.ts'
import { addPayment, completeDeposit, toCents } from './book.ts'
import type { Direction, Payment } from './payment.ts'
import { readNewCard } from './cards.ts'
import { findOpenSystem, savedCardsOf, type Ending, type Flow, type System } from './catalogue.ts'
import { askBank, checkDeposit, checkWithdrawal, refuse } from './checks.ts'
import { openOrder } from './provider.ts'
import { depositBonusesOf, formOf, inCurrency } from './systems.ts'

type Submit = Call<SubmitPaymentRequest>
type Answer = Partial<SubmitWithdrawalResult>
type Values = Readonly<Record<string, unknown>>

/** A payment between its first form and its second. No money has moved yet. */
interface Draft {
  /**
   * Kept from the first form, because the second one brings neither the amount nor the choices
   * made there.
   */
  system: System
  amount: number
  flow: Flow
  bonus: Payment['bonus']
}

const drafts = keptFor((_session: Session) => new Map<string, Draft>())

/** What is left out would be made up. */
const emptyAnswer: SubmitWithdrawalResult = {
  formStep: null,
  result: null,
  msg: null,
  confirmationForm: null,
  schemaId: null,
  redirectUrl: null,
  uiFormSchema: null,
  formValidationSchema: null,
  cancel: null,
  redirectCharset: null,
  redirectMethod: null,
  redirectFormParams: null,
  nettoAmount: null,
  bruttoAmount: null,
  taxAmount: null,
  htmlContent: null,
  htmlContentProperties: null,
  balance: null,
  balanceTimestamp: null,
}

const startAgain = () => refuse('Платёж устарел. Начните заново.', 'The payment has expired. Please start again.')

/**
 * The one entry for both directions and for each step. A system that is unknown, locked or without
 * flows gets the same refusal.
 */
export async function submitPayment(call: Submit, direction: Direction): Promise<SubmitWithdrawalResult> {
  const system = findOpenSystem(call, direction, call.input.paymentSystemId)
  if (!system?.flow) throw refuse('Этот способ сейчас недоступен', 'This method is not available now')
  // If a key comes twice, its last value wins.
  const values = Object.fromEntries(call.input.formParams.map(({ key, value }) => [key, value]))
  // The step's answer is spread last, so its fields replace the nulls.
  return { ...emptyAnswer, ...(await takeStep(call, system, values)) }
}

/** Every step comes with the same schema id, so only its fields tell which one it is. */
function takeStep(call: Submit, system: System, values: Values): Answer | Promise<Answer> {
  const check = system.direction === 'DEPOSIT' ? checkDeposit : checkWithdrawal
  const held = drafts(call.session)
  // One draft for each customer, direction and system in a session, such as "7 DEPOSIT card".
  // Sending the first form again replaces the draft.
  const key = `${call.customer.login} ${system.direction} ${system.id}`

  // Asked first, so a cancel is never read as a second form. The draft is not in the book yet, so
  // dropping it is all there is to undo, and cancelling without a draft is OK too.
  if ('cancel' in values) {
    held.delete(key)
    return { result: 'OK' }
  }

  // The field `amount` marks the first form, so no later step may have a field of that name.
  if ('amount' in values) {
    const amount = Number(values['amount'])
    check(call, system, amount)
    const draft = { system, amount, flow: chooseFlow(call, system, values), bonus: readBonus(call, values, amount) }
    // A flow without a second form ends here, and its draft is never stored.
    if (!draft.flow.next) return finish(call, draft)
    held.set(key, draft)
    const form = formOf(call, system, draft.flow.next)
    const cancel = { schemaId: form.schemaId, formParams: [{ key: 'cancel', value: true }] }
    return { ...form, cancel: draft.flow.cancel ? cancel : null }
  }

  const draft = held.get(key)
  // Happens when the draft was cancelled or completed, or never begun in this session.
  if (!draft) throw startAgain()
  requireFields(call, system, draft.flow.next ?? '', values)
  // Balance, limits or identification may have changed since the first form, so the amount is
  // checked again.
  check(call, system, draft.amount)
  // The draft stays, so the customer can send the second form again with another code.
  if (values['code'] === '0000') throw refuse('Код не подошёл', 'The code is wrong')
  // Not awaited on purpose: a refusal by `finish` is thrown at once and leaves the draft for
  // another try. Otherwise the draft is deleted before the answer is awaited, so the same form
  // sent twice cannot pay twice.
  const answer = finish(call, draft, 'cardnumber' in values ? readNewCard(call, values['cardnumber']) : undefined)
  held.delete(key)
  return answer
}

function requireFields(call: Call, system: System, step: string, values: Values): void {
  // The required fields are read from the schema that the client gets, so the two cannot drift
  // apart.
  const { required } = JSON.parse(formOf(call, system, step).formValidationSchema) as { required: string[] }
  // An empty string, 0 or false counts as missing too.
  const missing = required.find((id) => !values[id])
  if (missing) throw new Refusal('PAYMENT_ERROR', `The field "${missing}" is missing.`)
}

function chooseFlow(call: Call, system: System, values: Values): Flow {
  requireFields(call, system, 'INITIAL', values)
  const { card } = values
  // Where new cards are not allowed, "to_empty" is treated like a token and has to be found among
  // the saved cards.
  const isNewCard = card === 'to_empty' && system.allowNewCard
  if (card && !isNewCard && !savedCardsOf(call).some(({ token }) => token === card)) {
    throw refuse('Такой карты нет', 'There is no such card')
  }
  const flow = system.flow?.find(({ when }) => !when || (when === 'card is to_empty') === Boolean(isNewCard))
  if (!flow) throw startAgain()
  return flow
}

/** A deposit below the minimum of its bonus is taken, and earns nothing. */
function readBonus(call: Call, { cust_bcodes: code }: Values, amount: number): Payment['bonus'] {
  if (!code) return undefined
  const offer = depositBonusesOf(call).find(({ bonusCode }) => bonusCode === code)
  if (!offer) throw refuse('Такого бонуса нет', 'There is no such bonus')
  if (amount < offer.minDepositAmount.amount) return undefined
  // A maximum of 0 means no cap. With a cap of 2000 and 50 percent, a deposit of 3000 earns 1000,
  // not 1500.
  const counted = Math.min(amount, offer.maxDepositAmount.amount || Infinity)
  return { campaignId: offer.campaignId, amount: toCents((counted * offer.depositAmountPercent) / 100) }
}

/** Whatever can refuse does so before anything is awaited, so that no other request comes in between. */
function finish(call: Call, draft: Draft, newCard?: BankCard): Answer | Promise<Answer> {
  const { system, amount, flow } = draft
  // Stands before `askBank`, which spends an ordered refusal and may write a failed payment. If
  // the PIN check throws, neither has happened.
  if (system.asksForPin) takePinCheck(call, 'WITHDRAWAL')
  askBank(call, system, amount)
  return system.direction === 'DEPOSIT' ? deposit(call, draft, newCard) : withdraw(call, system, amount, flow.then)
}

/** As the client writes whole amounts. */
function writeMoney(amount: number, { customer, language }: Call): string {
  const digits = amount.toLocaleString(language, { maximumFractionDigits: 0 })
  const sign = customer.currency === 'EUR' ? '€' : '₽'
  return language === 'ru' ? `${digits}\u00a0${sign}` : `${sign}\u00a0${digits}`
}

/**
 * Ends a deposit in one of three ways: with HTML for the client to show, with a redirect to the
 * provider, or by completing at once. In the first two the payment stays at PAY_STARTED and the
 * balance is credited later.
 */
async function deposit(call: Call, { system, amount, flow, bonus }: Draft, newCard?: BankCard): Promise<Answer> {
  const ending = flow.then
  const { customer, world } = call
  const details = { direction: system.direction, systemId: system.id, amount, date: world.now() }
  // Entered before the ending is chosen, because the texts below need its id and the provider's
  // order holds the object itself.
  const payment = addPayment(customer, { ...details, status: 'PAY_STARTED', bonus })
  const words: Record<string, string> = {
    paymentId: String(payment.id),
    amount: String(amount),
    money: writeMoney(amount, call),
  }
  // Replaces names in braces: "{amount} for {paymentId}" becomes "500 for 700004". An unknown name
  // becomes an empty string.
  const fill = (texts: Record<string, string> = {}) =>
    Object.entries(texts).map(([key, text]) => ({
      key,
      value: text.replace(/\{(\w+)\}/g, (_, name: string) => words[name] ?? ''),
    }))

  if (ending.htmlContent) {
    return { htmlContent: ending.htmlContent, htmlContentProperties: fill(ending.htmlContentProperties) }
  }
  if (ending.redirect) {
    const fields = Object.fromEntries(fill(ending.redirectFormParams).map(({ key, value }) => [key, value]))
    return {
      redirectUrl: await openOrder(call, payment, newCard),
      redirectMethod: ending.redirect,
      redirectCharset: 'UTF-8',
      redirectFormParams: ending.redirectFormParams ? fields : null,
    }
  }
  completeDeposit(world, customer, payment)
  return { result: ending.result ?? null, msg: ending.msg ?? null }
}

export function companyFeeOf({ customer }: Call, system: System | undefined, amount: number): number {
  // From the threshold on, the fee is taken on the whole amount and not just the part above it: 2
  // percent of 20000 is 400. Without a system the percentage is 0, and so is the fee.
  const isCharged = amount >= inCurrency(system?.companyFeeThreshold, customer.currency)
  return isCharged ? toCents((amount * (system?.companyFeePercent ?? 0)) / 100) : 0
}

function withdraw(call: Call, system: System, amount: number, ending: Ending): Answer {
  const { customer, world } = call
  const fee = companyFeeOf(call, system, amount)
  const isTaxed = system.tax && amount >= inCurrency(system.tax.from, customer.currency)
  // Rounded to whole units of the currency. Of 20000 with a fee of 400, 13 percent of 19600 is
  // 2548, which leaves 17052 to be paid out.
  const tax = isTaxed ? Math.round(((amount - fee) * (system.tax?.percent ?? 0)) / 100) : 0
  const ndflAmounts = tax ? { origAmount: amount, taxedAmnt: toCents(amount - fee - tax), tax } : null

  const details = { direction: system.direction, systemId: system.id, amount, date: world.now() }
  // PAY_WAITING is what makes the withdrawal cancellable and counts it in `withdrawalStatsOf`.
  addPayment(customer, { ...details, status: 'PAY_WAITING', fee, ndflAmounts })
  // The full amount leaves, fee and tax included, which matches what cancelling or failing gives
  // back. It has to come before the answer is built, as that reads the new balance and its time.
  world.customers.changeBalance(customer, -amount, world.now())
  return {
    result: ending.result ?? null,
    msg: ending.msg ?? null,
    balance: customer.balance,
    balanceTimestamp: customer.balanceChanged,
    ...(ndflAmounts && { bruttoAmount: amount, nettoAmount: ndflAmounts.taxedAmnt, taxAmount: tax }),
  }
}
