/*
 * Describes freebets and derives a customer's first ones from the promotions data. The result is
 * terms without ids; the book fills the gaps and numbers each freebet when it creates it.
 */
import type { FreebetTransferType } from '@/api'
import type { Customer } from '../customers.ts'
import type { Demo, Text } from '../demo.ts'

export interface Freebet {
  readonly id: number
  readonly name: Text
  readonly amount: number
  readonly leastOdds: number
  readonly transferType: FreebetTransferType
  readonly promotion?: { readonly url: string | null; readonly categoryId: string | null; readonly termsKey: string }
}

/**
 * Only the amount is required; whatever else is left out comes from the usual terms.
 */
export type FreebetTerms = Pick<Freebet, 'amount'> & Partial<Omit<Freebet, 'id'>>

interface Bonus {
  key: string
  campaignName: Text
  bonusState: string
  actionUrl: string | null
  categoryId: string | null
  termsKey: string
  freebet: { amount: number; totalAvailable: number } | null
}

/**
 * The book spreads these before the given terms, so a given field wins.
 */
export const usualTerms = { name: { ru: 'Фрибет', en: 'Freebet' }, leastOdds: 1.5, transferType: 'WIN' } as const

/** The freebets that a customer's running bonuses hold at the start. */
export function freebetsOfBonuses(customer: Customer, demo: Demo): FreebetTerms[] {
  // An active bonus with 3 available at 500 yields three separate freebets of 500, because
  // accepting a bet uses up a whole one.
  return demo
    .file<{ bonuses: Bonus[] }>('promotions')
    .bonuses.filter(({ key, bonusState }) => bonusState === 'ACTIVE' && customer.bonuses.includes(key))
    .flatMap(({ freebet, campaignName: name, actionUrl: url, categoryId, termsKey }) =>
      freebet
        ? Array.from({ length: freebet.totalAvailable }, () => ({
            name,
            amount: freebet.amount,
            promotion: { url, categoryId, termsKey },
          }))
        : [],
    )
}
