/*
 * Provides the two title functions that the list below the page injects for its region and league
 * headlines. Both read the filter through the getter at every call, so a later filter is seen
 * without providing them again. Without a filter they give plain names; with one, the region title
 * is empty and the league title names the period.
 */
import { KickoffPeriod } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { DateTime } from '@/core/utils/date'
import type { SportsListFilter } from '@/sportline/data'
import { MarketTypeSelectionInjectionKey, type GetLeagueTitle, type GetRegionTitle } from '@/sportline/screens'
import { provide } from 'vue'

const periodTitles = new Map<KickoffPeriod | undefined, string>([
  [KickoffPeriod.ONEHOUR, 'DUV2_SPORTS_QUICKFILTERS_1H_FULL'],
  [KickoffPeriod.TWOHOURS, 'DUV2_SPORTS_QUICKFILTERS_2H_FULL'],
  [KickoffPeriod.THREEHOURS, 'DUV2_SPORTS_QUICKFILTERS_3H_FULL'],
  [KickoffPeriod.SIXHOURS, 'DUV2_SPORTS_QUICKFILTERS_6H_FULL'],
  [KickoffPeriod.TWELVEHOURS, 'DUV2_SPORTS_QUICKFILTERS_12H_FULL'],
  [KickoffPeriod.TWENTYFOURHOURS, 'DUV2_SPORTS_QUICKFILTERS_24H_FULL'],
  [KickoffPeriod.TODAY, 'DUV2_SPORTS_QUICKFILTERS_TODAY_FULL'],
  [KickoffPeriod.TOMORROW, 'DUV2_SPORTS_QUICKFILTERS_TOMORROW_FULL'],
])

/**
 * A missing bound becomes today's date, since only null and undefined fall back to the clock.
 */
const toDate = (time: number | null | undefined) => DateTime.withTimeStamp(time ?? Date.now()).toFullDate()

/** Under a kick-off filter the league stands twice in its list, so the headlines name the periods. */
export function provideLeagueTitles(getFilter: () => SportsListFilter | null): void {
  const { $t } = useI18n()
  // No filter, a filter without a period and the period ALL count alike as unfiltered.
  const isFiltered = () => (getFilter()?.activeKickoffPeriod ?? KickoffPeriod.ALL) !== KickoffPeriod.ALL

  const getLeagueTitle: GetLeagueTitle = ({ leagueElement }) => {
    const { activeKickoffPeriod: period, customDateFrom, customDateTo } = leagueElement?.usedFilter ?? {}
    if (!isFiltered() || period === KickoffPeriod.ALL) return leagueElement?.league.name ?? ''
    if (period === KickoffPeriod.CUSTOM) {
      return $t('DUV2_SPORTS_QUICKFILTERS_CALENDER_FULL', { from: toDate(customDateFrom), to: toDate(customDateTo) })
    }
    // The part with the events outside the range has no `usedFilter`. Its period is undefined,
    // which the map does not hold, so it gets the title for the others.
    return $t(periodTitles.get(period) ?? 'DUV2_SPORTS_QUICKFILTERS_OTHER_FULL')
  }
  const getRegionTitle: GetRegionTitle = ({ region }) => (isFiltered() ? '' : (region?.name ?? ''))

  provide(MarketTypeSelectionInjectionKey.GetLeagueTitleMethod, getLeagueTitle)
  provide(MarketTypeSelectionInjectionKey.GetRegionTitleMethod, getRegionTitle)
}
