// What demo/payments.json says, in the caller's language.
import type { BankCard, PaymentFormField, PaymentSystemOpenIn } from '@/api'
import { keptFor, type Call } from '../area.ts'
import type { Customer } from '../customers.ts'
import type { Direction } from './payment.ts'

export type ByCurrency<Value> = Readonly<Record<string, Value>>

/** How a payment ends. */
export interface Ending {
  result?: string
  msg?: string
  /**
   * Its presence makes `deposit` open an order at the provider, which leaves the payment at
   * PAY_STARTED until a verdict comes.
   */
  redirect?: 'GET' | 'POST'
  openIn?: PaymentSystemOpenIn
  /**
   * The values may hold {paymentId}, {amount} or {money}, which `deposit` fills in.
   */
  redirectFormParams?: Record<string, string>
  /**
   * Comes before `redirect`: if both are set, no order is opened.
   */
  htmlContent?: string
  htmlContentProperties?: Record<string, string>
}

export interface Flow {
  /**
   * The first flow that fits is taken, so one without a condition belongs after those with one.
   * "card is saved" also fits when the form names no card at all.
   */
  when?: 'card is to_empty' | 'card is saved'
  /** The step between the first form and the end. */
  next?: string
  cancel?: boolean
  then: Ending
}

/** One direction of a payment system. */
export interface Terms {
  category: string
  minAmount: ByCurrency<number>
  /**
   * 0 means no upper limit.
   */
  maxAmount: ByCurrency<number>
  defaultInputValue: ByCurrency<number>
  enrollmentTime: string
  commission: string
  description?: string
  buttonName?: string
  suggestedAmounts?: ByCurrency<number[]>
  allowedIncrements?: ByCurrency<number>
  allowInputSuggestedAmountsOnly?: boolean
  allowNewCard?: boolean
  savedCards?: boolean
  bonuses?: boolean
  showAdditionalInfo?: boolean
  isMobileCommerce?: boolean
  isCrypto?: boolean
  cryptoName?: string
  networks?: { key: string; value: string; address: string; qrCodeImgSrc: string; currencyRate: ByCurrency<string> }[]
  isTerminal?: boolean
  forcedCustomerVerificationRequired?: boolean
  disabled?: boolean
  disabledtitle?: string
  disabledcomment?: string
  companyFeeThreshold?: ByCurrency<number>
  companyFeePercent?: number
  asksForPin?: boolean
  /**
   * Applies from `from` upwards, that amount included, and is reckoned on what remains after the
   * company's fee.
   */
  tax?: { from: ByCurrency<number>; percent: number }
  /** The ids of the fields of each step. */
  steps?: Record<string, string[]>
  flow?: Flow[]
}

export interface System extends Terms {
  id: string
  name: string
  direction: Direction
}

export type Field = Omit<PaymentFormField, 'id'> & { schema: object; optional?: boolean }

interface Catalogue {
  fieldDefaults: Field
  fields: Record<string, Partial<Field>>
  savedCards: BankCard[]
  systems: { id: string; name: string; deposit?: Terms; withdrawal?: Terms }[]
  categories: Record<Lowercase<Direction>, { id: string; name: string }[]>
  /**
   * Matched by `amount`, unless a refusal has been ordered: then `errorCode` decides.
   */
  refusals: { amount: number; errorCode: string; message: string }[]
  cardNumbers: { pan: string; errorCode: string }[]
  withdrawalErrors: Record<string, string>
}

type Reader = Pick<Call, 'demo'>

export const catalogueOf = ({ demo }: Reader) => demo<Catalogue>('payments')

export const keyOf = (direction: Direction) => (direction === 'DEPOSIT' ? 'deposit' : 'withdrawal')

export function systemsOf(call: Reader, direction: Direction): System[] {
  // The computed key picks the terms of the wanted direction, and a system without them drops out.
  // `id` and `name` are written after the spread so that nothing in the terms can replace them.
  return catalogueOf(call).systems.flatMap(({ id, name, [keyOf(direction)]: terms }) =>
    terms ? { ...terms, id, name, direction } : [],
  )
}

/** A locked system is in the lists, but has no form. */
export function findOpenSystem(call: Reader, direction: Direction, id: string): System | undefined {
  return systemsOf(call, direction).find((system) => system.id === id && !system.disabled)
}

export function systemNameOf(call: Reader, systemId: string): string {
  // An id that the catalogue does not know serves as its own name.
  return catalogueOf(call).systems.find(({ id }) => id === systemId)?.name ?? systemId
}

/**
 * Starts without `cards` because the catalogue is needed to fill them, and it is reached through a
 * call, not through the customer.
 */
const wallets = keptFor((_customer: Customer): { cards?: BankCard[] } => ({}))

/** The customer's own list: change it in place. */
export function savedCardsOf(call: Pick<Call, 'demo' | 'customer'>): BankCard[] {
  // Filled at the first request with as many of the catalogue's cards as `customer.savedCards`
  // says. `slice` makes a new array, so a card pushed later by `openOrder` does not end up in the
  // catalogue.
  return (wallets(call.customer).cards ??= catalogueOf(call).savedCards.slice(0, call.customer.savedCards))
}
