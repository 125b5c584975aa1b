import type { Promotion, PromotionFullDetails } from '@/api'
import { isValidByJsonSchema } from '@/core/guards/isValidByJsonSchema'

/** Lists and details tell different things of a promotion; a record holds all that has been told. */
export type PromotionRecord = Partial<Promotion & PromotionFullDetails> & Pick<Promotion, 'actionUrl'>

export enum PromotionLikeChange {
  INCREASE = 'increase',
  DECREASE = 'decrease',
}

/** What is left of a record for the next customer. */
export function withoutCustomer(record: PromotionRecord): PromotionRecord {
  return {
    ...record,
    actionButton: null,
    sportBonus: null,
    customerRating: null,
    isCustomerParticipating: null,
    position: null,
  }
}

const orNull = (type: 'string' | 'boolean' | 'number' | 'array', names: readonly string[]) =>
  Object.fromEntries(names.map((name) => [name, { type: [type, 'null'] }]))

const detailsSchema = {
  properties: {
    ...orNull('string', ['code', 'actionUrl', 'name', 'description', 'shortDescription', 'bannerUrl']),
    ...orNull('string', ['startDate', 'endDate', 'nativeScriptDescriptionKey']),
    ...orNull('boolean', ['isWide', 'isArchived', 'isNew']),
    ...orNull('number', ['actionId', 'leaderBoardSize', 'startDateNumber', 'endDateNumber']),
    ...orNull('array', ['winnersList', 'socialLinks']),
    isNT: { type: 'boolean' },
  },
}

/** Tells the console what is wrong with a record. */
export function isPromotionFullDetailsDocument(value: unknown): boolean {
  return isValidByJsonSchema(value, detailsSchema)
}
