/*
 * Exchanges card numbers for tokens and finds the card again when a payment form brings a token.
 * `tokenize` keeps the masked card under a random token among the customer's own, and
 * `readNewCard` later looks there. Both describe a card in the same way, so the rest of a payment
 * need not know how the number came in.
 */
import { randomUUID } from 'node:crypto'
import type { BankCard } from '@/api'
import { keptFor, Refusal, type Call, type RouteCall } from '../area.ts'
import type { Customer } from '../customers.ts'
import { parseRecord } from '../http.ts'
import { catalogueOf } from './catalogue.ts'

const brands: Record<string, string> = { 2: 'MIR', 3: 'AMEX', 4: 'VISA', 5: 'MASTER_CARD' }

/** By token. Of a number only what a receipt would show is kept. */
const tokenised = keptFor((_customer: Customer) => new Map<string, BankCard>())

function describeCard(pan: string): BankCard {
  // Of 16 digits the first 6 and the last 4 stay, with 6 stars between. `repeat` throws on a
  // negative count, so the number must have at least 10 digits; both callers check for 12 to 19
  // beforehand.
  const masked = `${pan.slice(0, 6)}${'*'.repeat(pan.length - 10)}${pan.slice(-4)}`
  return { pan: masked, type: brands[pan.charAt(0)] ?? 'MAESTRO', token: `token-${randomUUID()}`, phone: '' }
}

const isCardNumber = (value: unknown): value is string => typeof value === 'string' && /^\d{12,19}$/.test(value)

export async function tokenize(call: RouteCall) {
  const pan = parseRecord((await call.body()).toString())?.['pan']
  // A listed number is refused with its own code even if it is well formed. A body without `pan`
  // matches nothing here and ends as INVALID_PAN.
  const refusal = catalogueOf(call).cardNumbers.find((known) => known.pan === pan)
  if (refusal || !isCardNumber(pan)) throw new Refusal(refusal?.errorCode ?? 'INVALID_PAN', 'No token for this card.')
  const card = describeCard(pan)
  tokenised(call.customer).set(card.token ?? '', card)
  return { token: card.token }
}

/** The form brings a token, or the number itself where tokens are switched off. */
export function readNewCard({ customer }: Call, value: unknown): BankCard {
  // Whatever does not look like a card number is taken for a token. An unknown token gives
  // undefined and is refused below.
  const card = isCardNumber(value) ? describeCard(value) : tokenised(customer).get(String(value))
  if (!card) throw new Refusal('PAYMENT_ERROR_WRONG_PAN', { ru: 'Проверьте номер карты', en: 'Check the card number' })
  return card
}
