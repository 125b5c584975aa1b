import { useRootStore } from '@/core/app/stores/root'
import type { AppRouter } from '@/core/app/stores/router'
import { isString } from '@/core/guards'
import {
  resolveSportlinePageIdentifier,
  useSportEventsDetailsModule,
  useSportlineEventDetailsStore,
  useSportlineEventStatisticStore,
  useSportlineRedirectFromEmptyPage,
  useSportlineWidgetsStore,
  type SportlinePageIdentifier,
} from '@/sportline/data'
import type { RouteLocationNormalized } from 'vue-router'

export function setEventPageIdentifier(identifier: SportlinePageIdentifier): void {
  useSportlineEventDetailsStore().setPageIdentifier(identifier)
  useSportlineEventStatisticStore().setPageIdentifier(identifier)
}

/** Points the stores at the event of this route and loads it. A failure of the event's own request is thrown. */
export function loadEvent(route: RouteLocationNormalized): Promise<void> {
  // Before the identifier changes: the module must see it change.
  const { actions } = useSportEventsDetailsModule()
  const asked = route.query['statisticId']
  const statisticId = useRootStore().isDevIP && isString(asked) ? asked : undefined
  setEventPageIdentifier({ ...resolveSportlinePageIdentifier(route), statisticId })
  void useSportlineWidgetsStore().fetchSportlineConfigs()
  return actions.initialRequests()
}

/** Whether the event is gone without post-match statistics. False when the page has turned to another meanwhile. */
export async function isPageEmpty(): Promise<boolean> {
  const { getters, actions } = useSportEventsDetailsModule()
  const store = useSportlineEventDetailsStore()
  const eventId = store.pageEventId
  const isStillWithoutEvent = () => store.pageEventId === eventId && store.isLoaded && !store.sportEventDetails

  await actions.awaitStateIsLoaded()
  if (!isStillWithoutEvent()) return false
  await actions.awaitPostMatchStatisticIsLoaded()
  return isStillWithoutEvent() && !getters.hasPostMatchStatistics
}

export async function leaveEmptyPage(router: AppRouter, route: RouteLocationNormalized): Promise<void> {
  if (!(await isPageEmpty())) return
  const redirect = useSportlineRedirectFromEmptyPage({
    router,
    code: 301,
    allowedTargets: { sport: true, region: true, league: true },
    canShowRedirectedInfoTargets: { league: true },
  })
  redirect.make(route)
  await useSportEventsDetailsModule().actions.awaitLeavePage(redirect.clearTimeout)
}
