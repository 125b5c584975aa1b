/*
 * Turns raw statistic numbers into the values and labels that the statistics views show. The
 * functions keep no state and leave their input unchanged. A missing figure becomes a dash in a
 * label, but counts as zero in the wins and in the result rows.
 */
import type { Figures, MatchesStatistic } from '../store/types'

type Format = (value: number | undefined) => string

/**
 * Zero passes as a figure; undefined, NaN and the infinities do not.
 */
const isFigure = (value: number | undefined): value is number => Number.isFinite(value)

export const formatStatisticCount: Format = (value) => (isFigure(value) ? String(value) : '-')
export const formatStatisticAverage: Format = (value) => (isFigure(value) ? value.toFixed(2) : '-')
export const formatStatisticMinutes: Format = (value) => (isFigure(value) ? `${value.toFixed(1)}'` : '-')

export function getWinsStatistic({ sum = {}, average = {} }: MatchesStatistic) {
  return {
    homeValue: sum['win_home'] ?? 0,
    drawsValue: (sum['matchesCount_overall'] ?? 0) - (sum['win_overall'] ?? 0),
    awayValue: sum['win_away'] ?? 0,
    homePercentage: 100 * (average['win_home'] ?? 0),
    drawsPercentage: 100 - 100 * (average['win_overall'] ?? 0),
    awayPercentage: 100 * (average['win_away'] ?? 0),
  }
}

/** One figure for the home sides, for all and for the away sides. */
export function getFigureSet(figures: Figures | undefined, name: string, format: Format) {
  // The figures lie under joined names: for `win` these are `win_home`, `win_overall` and
  // `win_away`.
  const [homeValue, overallValue, awayValue] = ['home', 'overall', 'away'].map((side) => figures?.[`${name}_${side}`])
  return {
    homeValue,
    overallValue,
    awayValue,
    homeLabel: format(homeValue),
    overallLabel: format(overallValue),
    awayLabel: format(awayValue),
  }
}

/** The most frequent first. Among equals the order of an object's keys holds: whole numbers rising, then as they came. */
export function getResultRows(counts: Figures = {}) {
  const rows = Object.entries(counts).map(([key, value = 0]) => ({ key, value }))
  const total = rows.reduce((sum, { value }) => sum + value, 0)
  return rows
    .map((row) => {
      // The total is tested first, since a league with only zero counts would otherwise divide by
      // zero. With counts 6, 3 and 3 the total is 12 and the shares are 50, 25 and 25.
      const percentage = total > 0 && row.value > 0 ? Math.min((100 * row.value) / total, 100) : 0
      return { ...row, percentage, percentageFixed: percentage.toFixed(1) }
    })
    .sort((one, other) => other.value - one.value)
}
