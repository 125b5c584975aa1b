/*
 * Supplies the page's SEO parameters from one computed value. Until the details are loaded and
 * ready it is undefined. After that it comes from the sport event itself or, when the store holds
 * no event, from the post-match statistics, with the current route's path as the address. Both
 * ways end in the same type, so the consumer need not know which source was used.
 */
import { useAppRouter } from '@/core/app/stores/router'
import { useSeoMetaParameters } from '@/core/app/ui-state/page-meta'
import { DateTime, LocaleDate } from '@/core/utils/date'
import {
  buildSportEventSeoMeta,
  getSportEmoji,
  sharedComputed,
  useSportEventsDetailsModule,
  useSportlineEventStatisticStore,
  type SportEventSeoMeta,
} from '@/sportline/data'

type PostMatchStatistics = ReturnType<typeof useSportlineEventStatisticStore>['betlinePostMatchStatistics']

function describeDate(timestamp: number | null): SportEventSeoMeta {
  // A timestamp of 0 counts as missing, just like null, and never reaches the date helpers.
  if (!timestamp) return { kickoff: '', time: '', date: '', startDateISO: '' }
  const moment = DateTime.withTimeStamp(timestamp)
  return {
    kickoff: String(timestamp),
    time: moment.toTime(),
    date: LocaleDate.create(timestamp).toFullLocaleDate(),
    startDateISO: moment.toISOString(),
  }
}

/** For an event that has left the line. */
function describeStatistics(statistics: PostMatchStatistics, url: string): SportEventSeoMeta {
  // Missing statistics, or fewer than two teams, give an object without keys, which differs from
  // the undefined returned while the details are still loading.
  if (!statistics) return {}
  const [home, away] = statistics.teams ?? []
  if (!home || !away) return {}
  const sportFamily = statistics.family ?? ''
  return {
    name: `${home.name ?? ''} - ${away.name ?? ''}`,
    ...describeDate(statistics.matchDate),
    sport: '',
    region: '',
    league: '',
    sportFamily,
    sportEmoji: getSportEmoji(sportFamily.toLowerCase()),
    url,
    home: home.name ?? '',
    away: away.name ?? '',
    logoHome: home.logo ?? '',
    logoAway: away.logo ?? '',
  }
}

/** The values for the templates of the page's title and description. */
export function useEventMeta(): void {
  const router = useAppRouter()
  const { getters } = useSportEventsDetailsModule()
  const statistics = useSportlineEventStatisticStore()

  const parameters = sharedComputed(() => {
    if (!getters.isLoaded || !getters.isReadyForDisplayContent) return undefined
    const sportEvent = getters.sportEventDetails
    if (!sportEvent)
      return describeStatistics(statistics.betlinePostMatchStatistics, router.currentRoute.value.fullPath)
    const { sport, region, league } = sportEvent
    return buildSportEventSeoMeta({ sportEvent, sport, region, league, router })
  })
  useSeoMetaParameters(parameters)
}
