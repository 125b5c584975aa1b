import type { SportsListFilter, ThemedColor } from '@/sportline/data'
import type { Duv2ImageSource } from '@/ui-kit/media/imageSource'

export enum LeaguePageSectionId {
  EventsList = 'events-list',
  Promotions = 'promotions',
  Statistic = 'statistic',
}

export interface LeagueLoadingConfig {
  leagueId?: string | undefined
  silent?: boolean | undefined
  /** The kick-off period of the page before. The league is loaded whole and split by it. */
  filter?: SportsListFilter | undefined
}

export interface LeagueData {
  sportFamily: string | null
  sportName: string | null
  leagueName: string | null
  country: { logo: string | null; name: string; iso: string } | null
  /** In milliseconds, like the end. */
  currentSeasonStart: number | null
  currentSeasonEnd: number | null
  currentSeasonYear: string | null
}

export interface LeagueRepresentationData {
  icon: string | null
  logoUrl: string | null
  backgroundImage: Duv2ImageSource | null
  background: ThemedColor | null
}

export type Figures = Readonly<Partial<Record<string, number>>>

/** Keyed by what is counted and for whom, as in "goals_home". */
export interface MatchesStatistic {
  sum?: Figures
  average?: Figures
}

/** How many matches ended with each score, and with each number of goals. */
export interface MatchesResults {
  overallResults?: Figures
  overallGoals?: Figures
}
