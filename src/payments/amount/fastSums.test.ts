/*
 * Checks which amounts are offered as chips and when a MAX chip joins them. Each case changes a
 * few fields of one base deposit and compares the whole result.
 */
import { expect, it } from 'vitest'
import { getFastSums, type FastSumSources } from './fastSums'

/**
 * Of the site's amounts, 100 is below the minimum and 5000 above the maximum, which leaves 500 and
 * 1000.
 */
const deposit: FastSumSources = {
  isDeposit: true,
  balance: 700,
  minAmount: 200,
  systemMaxAmount: 3000,
  systemAmounts: [],
  siteAmounts: [100, 500, 1000, 5000],
  allowedIncrement: 0,
  allowSuggestedAmountsOnly: false,
}

// A maxValue of 0 means no MAX chip. With a maximum of 999.5 the chip of 1000 drops out and MAX
// becomes 999; a withdrawal without a system maximum is held by the balance of 700.
it.each<[string, Partial<FastSumSources>, number[], number]>([
  ["the site's amounts within the limits", {}, [500, 1000], 3000],
  ['a maximum that is a chip already', { systemMaxAmount: 1000 }, [500, 1000], 0],
  ['an increment', { systemAmounts: [100, 250, 500], allowedIncrement: 100, minAmount: 1 }, [100, 500], 3000],
  ['own amounts of which none fits', { systemAmounts: [50] }, [], 3000],
  ['own amounts without a maximum', { systemAmounts: [300, 90_000], systemMaxAmount: null }, [300, 90_000], 0],
  ['suggested amounts only', { systemAmounts: [300], allowSuggestedAmountsOnly: true }, [300], 0],
  ['a maximum with decimals', { systemMaxAmount: 999.5 }, [500], 999],
  ['a withdrawal that its system limits', { isDeposit: false, systemMaxAmount: 500 }, [500], 500],
  ['a withdrawal that the balance limits', { isDeposit: false, systemMaxAmount: null }, [500], 700],
])('chips for %s', (_name, given, amounts, maxValue) => {
  expect(getFastSums({ ...deposit, ...given })).toEqual({ amounts, maxValue })
})
