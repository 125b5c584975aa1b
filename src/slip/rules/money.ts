import { FreebetTransferType, type SlipFreeBet } from '@/api'
import { toTwoDecimalsString } from '@/core/utils/text'

const HIGHEST_STAKE = 1e12

/**
 * In binary, 1.1 + 2.2 is a little more than 3.3. Every sum, product and quotient of money or odds passes through here
 * before it is compared, cut or printed.
 */
export function exact(value: number): number {
  return Number(value.toPrecision(12))
}

export function sum(amounts: readonly number[]): number {
  return exact(amounts.reduce((total, amount) => total + amount, 0))
}

/** A difference keeps the error of its larger parts, however small it is itself; amounts have no parts of cents. */
export function subtract(amount: number, less: number): number {
  return Math.round((amount - less) * 100) / 100
}

function cutToCents(amount: number): number {
  return Math.floor(exact(amount * 100)) / 100
}

export function formatOdds(odds: number): string {
  return toTwoDecimalsString(exact(odds))
}

/** Null and 0 are no bound. */
export interface StakeRange {
  minStake?: number | null | undefined
  maxStake?: number | null | undefined
}

export const isBelowRange = (stake: number, { minStake }: StakeRange) => Boolean(minStake && stake < minStake)
export const isAboveRange = (stake: number, { maxStake }: StakeRange) => Boolean(maxStake && stake > maxStake)

/** Where the bounds cross, the upper one holds. */
export function clampStake(stake: number, { minStake, maxStake }: StakeRange): number {
  return Math.min(Math.max(stake, minStake || 0), maxStake || HIGHEST_STAKE)
}

/** The largest win of a single, an express or a system. */
export function getMaxPrize(
  totalOdds: number | null,
  stake: number,
  freeBet: Pick<SlipFreeBet, 'transferType'> | null = null,
): number {
  if (!totalOdds || !stake) return 0
  if (freeBet?.transferType === FreebetTransferType.BONUS) return stake
  const payout = exact(totalOdds * stake)
  return freeBet?.transferType === FreebetTransferType.WIN ? exact(payout - stake) : payout
}

/** The highest stake that can be put on each of so many bets. A guest has no balance to hold it against. */
export function getMaxFastStake(balance: number | null, maxStake: number | null, betCount = 1): number {
  if (balance === null) return maxStake ?? 0
  if (maxStake && exact(maxStake * betCount) <= balance) return maxStake
  return cutToCents(balance / betCount)
}

/** The highest stake of one single, when all singles together leave this much of the balance. */
export function getMaxAvailableBet(restOfBalance: number, stake: number, maxStake?: number | null): number {
  if (restOfBalance < 0) return 0
  if (restOfBalance === 0) return stake
  return Math.min(sum([restOfBalance, stake]), maxStake || Infinity)
}
