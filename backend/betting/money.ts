// Sums are whole cents and odds whole ten-thousandths while they are worked with, so no binary fraction decides.
const oddsUnit = 10_000n

export function toCents(amount: number): number {
  return Math.round(amount * 100)
}

export function isWholeCents(amount: number): boolean {
  return Math.abs(amount * 100 - toCents(amount)) < 1e-6
}

export function sumOfAmounts(amounts: readonly number[]): number {
  return amounts.reduce((cents, amount) => cents + toCents(amount), 0) / 100
}

function toUnits(odds: number): bigint {
  return BigInt(Math.round(odds * Number(oddsUnit)))
}

function divideRounding(dividend: bigint, divisor: bigint): bigint {
  return (2n * dividend + divisor) / (2n * divisor)
}

export function amountAtOdds(stake: number, odds: number): number {
  return Number(divideRounding(BigInt(toCents(stake)) * toUnits(odds), oddsUnit)) / 100
}

export interface Factor {
  readonly odds: number
  readonly isBanker: boolean
}

/**
 * The odds of a combined bet, to four decimals: the mean product of all ways to choose `size` of the factors,
 * with the bankers in every one. Without a size all are chosen, which is an express.
 */
export function combinedOdds(factors: readonly Factor[], size?: number): number {
  const bankers = factors.filter(({ isBanker }) => isBanker).map(({ odds }) => toUnits(odds))
  const others = factors.filter(({ isBanker }) => !isBanker).map(({ odds }) => toUnits(odds))
  const chosen = size ?? others.length
  const sum = bankers.reduce((product, odds) => product * odds, sumOfProducts(others, chosen))
  const ways = sumOfProducts(
    others.map(() => 1n),
    chosen,
  )
  return Number(divideRounding(sum * oddsUnit, ways * oddsUnit ** BigInt(chosen + bankers.length))) / Number(oddsUnit)
}

/** Over all ways to choose `size` of the numbers, without going through them: a system can have thousands. */
function sumOfProducts(numbers: readonly bigint[], size: number): bigint {
  let sums = Array.from({ length: size + 1 }, (_, chosen): bigint => (chosen === 0 ? 1n : 0n))
  for (const number of numbers) {
    sums = sums.map((sum, chosen, before) => sum + (before[chosen - 1] ?? 0n) * number)
  }
  return sums[size] ?? 0n
}
