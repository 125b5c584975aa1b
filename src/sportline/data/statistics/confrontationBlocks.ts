/*
 * Flattens the periods and groups of a match's statistics into one list of figures, in the order
 * of the answer. Periods are not kept apart, so a name can occur more than once.
 */
import type { MatchStatistics } from '@/api'

export enum ConfrontationBlockType {
  BallPossession = 'ball_possession',
}

export interface ConfrontationSide {
  value: string
  /** How much of the side's bar is filled. */
  percent: number
  total: string | null
}

/** One figure of a match, such as shots or corners, for host and guest. */
export interface TeamsConfrontationBlock {
  type: string | null
  name: string
  host: ConfrontationSide
  guest: ConfrontationSide
}

function toSide(value: string, percent: string | null, total: string | null): ConfrontationSide {
  // '45' and '45.7' both give 45; null, an empty or a non-numeric text gives NaN, which becomes 0.
  return { value, percent: Number.parseInt(percent ?? '', 10) || 0, total: total || null }
}

export function buildConfrontationBlocks(periods: MatchStatistics['periods']): TeamsConfrontationBlock[] {
  return (periods ?? [])
    .flatMap(({ groups }) => groups ?? [])
    .flatMap(({ items }) => items ?? [])
    .flatMap((item) => {
      // The values are texts, so '0' passes and only a missing or empty one drops the item.
      if (!item.name || !item.firstTeamValue || !item.secondTeamValue) return []
      return {
        type: item.type || null,
        name: item.name,
        host: toSide(item.firstTeamValue, item.firstTeamPercent, item.firstTeamTotal),
        guest: toSide(item.secondTeamValue, item.secondTeamPercent, item.secondTeamTotal),
      }
    })
}
