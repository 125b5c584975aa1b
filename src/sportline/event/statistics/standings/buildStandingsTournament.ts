/*
 * Builds a tree of seasons, groups and team rows from a flat list whose figures are texts. One
 * pass finds or opens the season and then the group of each row, and adds the parsed row there.
 * The two lookup helpers push into the arrays handed to them, so the tree grows in place; seasons
 * that never got a group are dropped at the end.
 */
import type { League24Team, LeagueStanding } from '@/api'
import { isString } from '@/core/guards'

export interface StandingsPromotion {
  id: string | undefined
  name: string | undefined
}

export interface StandingsTotals {
  matches: number
  win: number
  draw: number
  loss: number
  points: number
  goals: readonly [scored: number, conceded: number]
}

export interface TeamStanding {
  position: number
  team: League24Team | null
  totals: StandingsTotals
  promotion: StandingsPromotion
}

export interface StandingsGroup {
  id: string
  name: string
  teams: TeamStanding[]
}

export interface StandingsSeason {
  name: string
  groups: StandingsGroup[]
}

export interface StandingsTournament {
  seasons: StandingsSeason[]
}

/**
 * Missing or unreadable text becomes 0, because NaN is falsy.
 */
const toWhole = (text: string | null | undefined) => Number.parseInt(text ?? '', 10) || 0

function toTeamStanding(row: LeagueStanding): TeamStanding | undefined {
  const goals = row.goalsTotal ?? '0:0'
  // A missing goals value counts as 0:0, but one of another type discards the row.
  if (!isString(goals)) return undefined
  const [scored, conceded] = goals.split(':')
  return {
    position: toWhole(row.sortPositionTotal),
    team: row.team,
    totals: {
      matches: toWhole(row.matchesTotal),
      win: toWhole(row.winTotal),
      draw: toWhole(row.drawTotal),
      loss: toWhole(row.lossTotal),
      points: toWhole(row.pointsTotal),
      goals: [toWhole(scored), toWhole(conceded)],
    },
    promotion: { id: row.promotionId || undefined, name: row.promotionName || undefined },
  }
}

function findOrAddSeason(seasons: StandingsSeason[], { seasonName, seasonYear }: LeagueStanding) {
  const known = seasons.find(({ name }) => name === seasonName)
  // Seasons match by name alone, so a row without a year can still join a known season, though it
  // cannot open one.
  if (known || !seasonName || !seasonYear) return known
  const season: StandingsSeason = { name: seasonName, groups: [] }
  seasons.push(season)
  return season
}

function findOrAddGroup(groups: StandingsGroup[], row: LeagueStanding) {
  const { leagueTableId: id, leagueTableName: name } = row
  // The search covers one season's groups only, so the same id in another season opens a separate
  // group.
  const known = groups.find((group) => group.id === id)
  if (known || !id || !name || !row.leagueTableType || !row.leagueTableRound) return known
  const group: StandingsGroup = { id, name, teams: [] }
  groups.push(group)
  return group
}

/**
 * Arranges the server's flat rows, in their order, by season and group. Only a row that describes a tournament, season
 * or group in full can open it; later rows merely name it.
 */
export function buildStandingsTournament(rows: readonly LeagueStanding[]): StandingsTournament | undefined {
  const first = rows.findIndex((row) => row.tournamentName && row.categoryName)
  // Without this return, slice(-1) below would carry on with the last row alone.
  if (first < 0) return undefined

  const seasons: StandingsSeason[] = []
  for (const row of rows.slice(first)) {
    const season = findOrAddSeason(seasons, row)
    const group = season && findOrAddGroup(season.groups, row)
    const standing = toTeamStanding(row)
    // The group is already open at this point, so a row that yields no standing can still leave
    // its group behind.
    if (standing) group?.teams.push(standing)
  }
  return { seasons: seasons.filter(({ groups }) => groups.length > 0) }
}
