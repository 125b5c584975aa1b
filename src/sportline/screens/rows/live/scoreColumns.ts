/*
 * Chooses the score columns of a live match: the total, then the extra scores that suit the sport,
 * without those that are empty.
 */
import { SportFamily, type HostGuestPair, type MatchProgress } from '@/sportline/data'

type ScoreColumn = Partial<HostGuestPair<string | undefined>>

function getColumnsAfterTotal(progress: MatchProgress, sportFamily: string | undefined): (ScoreColumn | undefined)[] {
  const { host, guest } = progress.totalScoreDetails
  // Scores of the last set listed: sets of 6:4 and 2:3 give 2 and 3. Without sets both sides are
  // undefined and the column is dropped later.
  const latestSet = { host: host.at(-1), guest: guest.at(-1) }

  switch (sportFamily) {
    case SportFamily.Tennis:
      return [latestSet, progress.currentSetScore]
    case SportFamily.TableTennis:
    case SportFamily.Volleyball:
    case SportFamily.Badminton:
    case SportFamily.BeachVolleyball:
      return [latestSet]
    case SportFamily.Soccer:
    case SportFamily.IceHockey:
      return [progress.penaltyScore]
    default:
      return []
  }
}

/** The scores beside the names: first the total, then what else the sport's followers look for. */
export function getScoreColumns(progress: MatchProgress, sportFamily: string | undefined): ScoreColumn[] {
  const further = getColumnsAfterTotal(progress, sportFamily)
  // Scores are strings, so '0' counts as present and 0:0 stays. The total is kept even when it is
  // empty.
  return [progress.totalScore, ...further.flatMap((column) => (column?.host || column?.guest ? [column] : []))]
}
