/*
 * Turns the statistics service's answer about a league into the plain records that the store
 * holds. Missing and empty fields both become null, so readers have one absent value to test for.
 * A country counts only with a name and an iso code.
 */
import type { LeagueData as LeagueDataAnswer } from '@/api'
import { isNumber, isObject } from '@/core/guards'
import type { Figures, LeagueData, LeagueRepresentationData } from './types'

export function toLeagueData({ country, ...answer }: LeagueDataAnswer): LeagueData {
  return {
    sportFamily: null,
    sportName: answer.sport || null,
    leagueName: answer.name || null,
    country: country?.name && country.iso ? { logo: country.logo || null, name: country.name, iso: country.iso } : null,
    currentSeasonStart: answer.currentSeasonStart || null,
    currentSeasonEnd: answer.currentSeasonEnd || null,
    currentSeasonYear: answer.currentSeasonYear || null,
  }
}

export function toLeagueRepresentationData({ logoUrl, background }: LeagueDataAnswer): LeagueRepresentationData {
  return {
    icon: null,
    logoUrl: logoUrl || null,
    backgroundImage: background?.src?.src ? { ...background.src } : null,
    background: null,
  }
}

/** The server's maps have no fixed form; what is no number is left out. */
export function toFigures(map: unknown): Figures {
  if (!isObject(map)) return {}
  // An empty list makes flatMap drop the entry: { goals_home: 3, note: 'x' } becomes { goals_home:
  // 3 }.
  return Object.fromEntries(Object.entries(map).flatMap(([key, value]) => (isNumber(value) ? [[key, value]] : [])))
}
