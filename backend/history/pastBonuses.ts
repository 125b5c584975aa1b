/*
 * Makes up past shop orders and bonuses from the recipes in a customer's history, without storing
 * them. Ids follow from the last three digits of the login and the position: the first one of
 * customer 1000002 is 6002000.
 */
import type { AccountHistoryStatus, HistoryAccountType } from '@/api'
import type { BonusOperation } from '../bonuses/book.ts'
import { offersOf } from '../bonuses/points.ts'
import type { Customer } from '../customers.ts'
import { createRandom, pick, spread } from '../random.ts'
import type { World } from '../world.ts'

interface Recipe {
  objectType: 'ZARUVEZI' | 'MARKETING'
  count: number
  statuses: Partial<Record<AccountHistoryStatus, number>>
  /** "90d". */
  within: string
  offers?: number[]
  accountTypes?: Partial<Record<HistoryAccountType, number>>
  amount?: [least: number, most: number]
}

const day = 86_400_000
const campaign = { ru: 'За пополнение', en: 'For a deposit' }

/** The shop orders and bonuses of a ready-made customer's recipes, the same at every call. */
export function pastBonusOperations(world: World, customer: Customer): BonusOperation[] {
  // One generator, seeded with the login, serves all recipes in turn. Another draw, or a recipe
  // put in between, changes the values that come after it.
  const random = createRandom(Number(customer.login))
  const shop = offersOf(world, customer)
  return customer.history
    .filter((recipe): recipe is Recipe => recipe.objectType === 'ZARUVEZI' || recipe.objectType === 'MARKETING')
    .flatMap(({ objectType, count, statuses, within, offers = [], accountTypes = { MAIN: 1 }, amount = [0, 0] }) =>
      spread(statuses).map((status, index) => {
        const offerId = pick(offers, random)
        const offer = shop.find(({ id }) => id === offerId)
        // The square crowds dates towards historyUntil: with "90d" and a count of 3 they lie 10,
        // 40 and 90 days before it. Credits move in steps of 50 from the least amount: for [100,
        // 300] a draw of 0.6 gives 200.
        return {
          date: Math.round(customer.historyUntil - parseInt(within) * day * ((index + 1) / count) ** 2),
          kind: offer ? ('ORDER' as const) : ('COLLECTED_BONUS' as const),
          objectType,
          status,
          accountType: spread(accountTypes)[index] ?? 'MAIN',
          name: offer?.name ?? campaign,
          placeholders: offer?.placeholders ?? [],
          points: offer?.price ?? 0,
          credit: amount[0] + Math.round((random() * (amount[1] - amount[0])) / 50) * 50,
        }
      }),
    )
    .map((operation, index) => ({ ...operation, id: 6_000_000 + (Number(customer.login) % 1000) * 1000 + index }))
}
