import type { BonusCampaignType, TextPlaceholder } from '@/api'
import type { Customer } from '../customers.ts'
import type { Text } from '../demo.ts'
import type { World } from '../world.ts'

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

export const loyaltyOf = ({ demo }: World) => demo.file<LoyaltyFile>('loyalty')

/** How far the customer is from an exchange. */
export function progressOf(world: World, { points }: Customer) {
  const { threshold } = loyaltyOf(world).programme
  return {
    progress: Math.min(1, points / threshold),
    progressPercentString: String(Math.min(100, Math.floor((100 * points) / threshold))),
    remainingAmountNumber: Math.max(0, threshold - points),
  }
}

/** The one way to move a customer's points: the new standing is pushed. */
export function changePoints(world: World, customer: Customer, points: number): void {
  customer.points += points
  world.push(customer, {
    onBonusBalanceChange: { date: world.now(), availableBalance: customer.points, ...progressOf(world, customer) },
  })
}
