/*
 * Mounts a small component that injects both title functions and prints their results as region,
 * bar, league, so that each row checks the pair at once. The page filter and the filter marked on
 * the league are given separately, because the titles depend on both.
 */
import { KickoffPeriod } from '@/api'
import type { SportsListFilter } from '@/sportline/data'
import { regionElementOf } from '@/sportline/data/testing/records'
import { MarketTypeSelectionInjectionKey as Key, type GetLeagueTitle, type GetRegionTitle } from '@/sportline/screens'
import { mountOnPage } from '@/sportline/screens/testing/mountOnPage'
import { expect, it } from 'vitest'
import { defineComponent, h, inject } from 'vue'
import { provideLeagueTitles } from './provideLeagueTitles'

const twoHours = { activeKickoffPeriod: KickoffPeriod.TWOHOURS }
/**
 * Months count from zero in `Date`, so 4 is May and the title below reads 01.05.2030.
 */
const custom = {
  activeKickoffPeriod: KickoffPeriod.CUSTOM,
  customDateFrom: new Date(2030, 4, 1).getTime(),
  customDateTo: new Date(2030, 4, 3).getTime(),
}

// In the third row the page is filtered but the league carries no `usedFilter`, as for events
// outside the range.
it.each<{ filter: SportsListFilter; usedFilter?: SportsListFilter; title: string }>([
  { filter: { activeKickoffPeriod: KickoffPeriod.ALL }, title: 'England|First League' },
  { filter: twoHours, usedFilter: twoHours, title: '|SPORTS_QUICKFILTERS_2H_FULL' },
  { filter: twoHours, title: '|SPORTS_QUICKFILTERS_OTHER_FULL' },
  { filter: custom, usedFilter: custom, title: '|SPORTS_QUICKFILTERS_CALENDER_FULL:01.05.2030:03.05.2030' },
])('titles a part of the list $title', ({ filter, usedFilter, title }) => {
  const { region, leagues } = regionElementOf()
  const Headline = defineComponent(() => {
    const getRegionTitle = inject<GetRegionTitle>(Key.GetRegionTitleMethod)!
    const getLeagueTitle = inject<GetLeagueTitle>(Key.GetLeagueTitleMethod)!
    return () => `${getRegionTitle({ region })}|${getLeagueTitle({ leagueElement: { ...leagues[0]!, usedFilter } })}`
  })
  // `inject` looks upwards, so the titles are provided in the page's `setUp` and not in the
  // headline itself.
  const { page } = mountOnPage(() => h(Headline), { setUp: () => provideLeagueTitles(() => filter) })
  expect(page.text()).toBe(title)
})
