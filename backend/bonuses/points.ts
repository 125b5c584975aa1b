import type { BonusCampaignType, TextPlaceholder } from '@/api'
import type { Customer } from '../customers.ts'
import type { Text } from '../demo.ts'
import type { Setting } from '../setting.ts'

export interface LoyaltyFile {
  programme: {
    threshold: number
    earning: Record<'bets' | 'games', { points: number; perStake: Record<string, number>; minOdds?: number }>
    encash: { min: number; max: number; oneCoin: Record<string, number> }
    encashMessage: Text
  }
  shop: {
    id: number
    name: Text
    price: number
    picture: unknown
    placeholders: TextPlaceholder[]
    campaignType: BonusCampaignType
    /** The amount of the freebet that the buyer gets. */
    freebet?: number
  }[]
  orderRefusal: Text
}

export const loyaltyOf = ({ demo }: Setting) => demo.file<LoyaltyFile>('loyalty')

/** What the customer can buy. The shop's prices are points for everybody, the amounts in its offers are roubles. */
export function offersOf(world: Setting, { currency }: Customer) {
  const { programme, shop } = loyaltyOf(world)
  const { oneCoin } = programme.encash
  const rate = (oneCoin[currency] ?? 0) / (oneCoin['RUB'] ?? 1)
  return shop.map((offer) => ({
    ...offer,
    freebet: (offer.freebet ?? 0) * rate,
    placeholders: offer.placeholders.map((one) =>
      one.currency ? { ...one, value: (one.value ?? 0) * rate, currency } : one,
    ),
  }))
}

/** How far the customer is from an exchange. */
export function progressOf(world: Setting, { points }: Customer) {
  const { threshold } = loyaltyOf(world).programme
  return {
    progress: Math.min(1, points / threshold),
    progressPercentString: String(Math.min(100, Math.floor((100 * points) / threshold))),
    remainingAmountNumber: Math.max(0, threshold - points),
  }
}

/** The one way to move a customer's points: the new standing is pushed. */
export function changePoints(world: Setting, customer: Customer, points: number): void {
  customer.points += points
  world.push(customer, {
    onBonusBalanceChange: { date: world.now(), availableBalance: customer.points, ...progressOf(world, customer) },
  })
}
