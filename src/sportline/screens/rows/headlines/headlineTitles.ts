import type { LeagueElement, Region } from '@/sportline/data'
import { inject } from 'vue'
import { MarketTypeSelectionInjectionKey } from '../columns/marketColumn'

export type GetRegionTitle = (of: { region: Region | null | undefined }) => string
export type GetLeagueTitle = (of: { leagueElement: LeagueElement | null | undefined }) => string

/** A page that names region or league elsewhere provides other titles for its league headlines. */
export function injectHeadlineTitles() {
  return {
    getRegionTitle: inject<GetRegionTitle>(
      MarketTypeSelectionInjectionKey.GetRegionTitleMethod,
      ({ region }) => region?.name ?? '',
    ),
    getLeagueTitle: inject<GetLeagueTitle>(
      MarketTypeSelectionInjectionKey.GetLeagueTitleMethod,
      ({ leagueElement }) => leagueElement?.league.name ?? '',
    ),
  }
}
