// Payment systems as the client is told about them: in the lists, and with their forms.
import type { PaymentFormField } from '@/api'
import type { Call } from '../area.ts'
import type { Direction } from './payment.ts'
import { catalogueOf, keyOf, savedCardsOf, systemsOf, type ByCurrency, type Field, type System } from './catalogue.ts'

const guestCurrency = 'RUB'

/**
 * An amount missing for the currency, or a table missing altogether, comes out as 0, so a caller
 * cannot tell it from a 0 that is written down.
 */
export const inCurrency = (amounts: ByCurrency<number> | undefined, currency: string): number =>
  amounts?.[currency] ?? 0

/**
 * Shared by the lists and the open form, which spread it into their own records. Both amounts
 * carry the given currency even where the system has no amount for it. The `{theme}` in the last
 * path is sent as it stands, not filled in here.
 */
function describe(system: System, currency: string) {
  const { id, name, enrollmentTime } = system
  return {
    id,
    name,
    enrollmentTime,
    logoName: `${id}.svg`,
    logoSrc: `/img/payments/light/${id}.svg`,
    logoSrcThemed: `/img/payments/{theme}/${id}.svg`,
    minAmount: { amount: inCurrency(system.minAmount, currency), currency },
    maxAmount: { amount: inCurrency(system.maxAmount, currency), currency },
    depositCur: currency,
  }
}

/**
 * Goes through the categories in the catalogue's order and puts under each the systems whose
 * `category` is its id. A category without systems stays, with an empty list; a system whose
 * category is not among them drops out.
 */
export function listSystems(call: Call, direction: Direction) {
  // Guests get lists too, so the customer is optional here, while `describeOpenSystem` needs one.
  const currency = call.session.customer?.currency ?? guestCurrency
  const systems = systemsOf(call, direction)
  return catalogueOf(call).categories[keyOf(direction)].map(({ id, name }) => ({
    name,
    paymentSystems: systems
      .filter(({ category }) => category === id)
      .map((system) => ({
        ...describe(system, currency),
        commission: system.commission,
        paymentSystemBadge: null,
        disabled: system.disabled ?? false,
        // The overview for guests has names of its own.
        isdisabled: system.disabled ?? false,
        disabledtitle: system.disabledtitle ?? null,
        disabledcomment: system.disabledcomment ?? null,
        comment: system.commission,
        currencies: Object.keys(system.minAmount),
        url: null,
        nameBold: null,
        menuName: null,
        className: null,
        imageUrl: null,
      })),
  }))
}

/**
 * The form goes out twice: as fields to draw, and as a JSON Schema in a string. Both are built
 * from the same `fields`, so they agree on the ids. A step the system does not have gives no
 * fields and requires nothing.
 */
export function formOf(call: Call, system: System, formStep: string) {
  const { fieldDefaults, fields: known } = catalogueOf(call)
  const order = system.steps?.[formStep] ?? []
  // Later spreads win: the defaults, then what the catalogue knows of the field, then the id. An
  // id unknown to the catalogue still gives a field, made of the defaults and that id.
  const fields = order.map((id) => ({ ...fieldDefaults, ...known[id], id }))
  return {
    formStep,
    schemaId: `${system.id}-${keyOf(system.direction)}`,
    uiFormSchema: {
      order,
      fields: fields.map((field): PaymentFormField =>
        field.defaultValue === '{phone}' ? { ...field, defaultValue: maskedPhoneOf(call) } : field,
      ),
    },
    formValidationSchema: JSON.stringify({
      type: 'object',
      properties: Object.fromEntries(fields.map((field) => [field.id, schemaOf(field)])),
      required: fields.filter(({ optional }) => !optional).map(({ id }) => id),
    }),
  }
}

/** A select offers what its schema lists; the labels only name that. */
function schemaOf({ schema, labels }: Field): object {
  // With labels present, their keys replace an `enum` the schema may already have, so the two
  // cannot drift apart. An empty list of labels counts as none.
  return labels?.length ? { ...schema, enum: labels.map(({ key }) => key) } : schema
}

/** The three signs are among those that stand for a hidden character. */
function maskedPhoneOf({ customer: { phone } }: Call): string {
  // Replaces the characters at 5, 6 and 7, so the length stays the same: of twelve characters the
  // first five and the last four remain readable.
  return `${phone.slice(0, 5)}一右雨${phone.slice(8)}`
}

export function describeOpenSystem(call: Call, system: System) {
  const { currency } = call.customer
  // Undefined where the system names nothing for this currency; the client then gets an empty list
  // below.
  const amounts = system.suggestedAmounts?.[currency]
  const increment = system.allowedIncrements?.[currency]
  return {
    ...describe(system, currency),
    ...formOf(call, system, 'INITIAL'),
    paymentSystemId: system.id,
    paymentType: system.direction,
    pmtmethod: system.id,
    description: system.description ?? null,
    instructions: null,
    buttonName: system.buttonName ?? null,
    defaultInputValue: inCurrency(system.defaultInputValue, currency),
    suggestedAmounts: amounts ? [{ currency, amounts }] : [],
    allowedIncrements: increment ? [{ currency, amount: increment }] : [],
    allowInputSuggestedAmountsOnly: system.allowInputSuggestedAmountsOnly ?? false,
    showAdditionalInfo: system.showAdditionalInfo ?? false,
    isTerminal: system.isTerminal ?? false,
    isMobileCommerce: system.isMobileCommerce ?? false,
    isCrypto: system.isCrypto ?? false,
    isDepositReadOnly: false,
    allowNewCard: system.allowNewCard ?? false,
    bankcards: system.savedCards ? savedCardsOf(call) : [],
    bonuses: system.bonuses ? depositBonusesOf(call) : [],
    openIn: system.flow?.find(({ then }) => then.openIn)?.then.openIn ?? null,
    forcedCustomerVerificationRequired: system.forcedCustomerVerificationRequired ?? false,
    companyFeeThreshold: system.companyFeeThreshold?.[currency] ?? null,
    companyFeePercent: system.companyFeePercent ?? null,
  }
}

interface DepositBonus {
  bonusCode: string
  campaignId: number
  depositAmountPercent: number
  minDepositAmount: { amount: number; currency: string }
  /** Of a larger deposit only this much counts; 0 sets no limit. */
  maxDepositAmount: { amount: number }
  picture: unknown
}

/**
 * Also fills `bonuses` in `describeOpenSystem`. Bonuses in another currency than the customer's
 * are left out, not converted.
 */
export function depositBonusesOf({ demo, customer }: Call) {
  return demo<{ depositBonuses: DepositBonus[] }>('promotions')
    .depositBonuses.filter(({ minDepositAmount }) => minDepositAmount.currency === customer.currency)
    .map((bonus) => ({ ...bonus, imgUrl: bonus.picture, image: bonus.picture }))
}
