import { getProgressPercent } from '@/core/app/stores/root'

export enum StatisticChartBarType {
  NARROW = 'narrow',
  LABELED = 'labeled',
}

export interface ChartBarValues {
  homePercentage?: number | undefined
  drawPercentage?: number | undefined
  awayPercentage?: number | undefined
  /** The number of decimals in the labels. */
  toFixed?: number | undefined
}

/** A part is as wide as its share of the sum, so raw counts serve as well; its label tells the value that was given. */
export function getChartBarParts({ homePercentage, drawPercentage, awayPercentage, toFixed }: ChartBarValues) {
  const [home, draws, away] = [homePercentage || 0, drawPercentage || 0, awayPercentage || 0]
  const isEmpty = !home && !draws && !away
  const toPart = (role: 'host' | 'draws' | 'guest', value: number, emptyWidth: number) => ({
    role,
    width: isEmpty ? emptyWidth : getProgressPercent(value, home + draws + away),
    label: value > 0 ? `${toFixed ? value.toFixed(toFixed) : value}%` : '',
  })
  return [toPart('host', home, 50), toPart('draws', draws, 0), toPart('guest', away, 50)].filter(
    ({ width }) => width > 0,
  )
}
