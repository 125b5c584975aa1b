/*
 * Ties the event details and the visit analytics to the time the event page is on screen. Showing
 * the page turns background updates on; hiding it turns them off and resets the page identifier,
 * and unmounting clears the details. In between, one watcher reports a visit when an event is
 * there, and the other loads the route's event when the store holds a different one.
 */
import { useI18nLocale } from '@/core/app/i18n'
import { useAppRouter, useRouterStore } from '@/core/app/stores/router'
import { isPrerendering } from '@/core/env'
import { RouteName } from '@/core/routing'
import { DateTime } from '@/core/utils/date'
import { useWhileShown } from '@/core/utils/dom'
import { useAnalytics } from '@/device/services/analytics'
import {
  SportlineType,
  useSportEventsDetailsModule,
  useSportlineEventDetailsStore,
  type SportEventDetails,
} from '@/sportline/data'
import { onBeforeUnmount, shallowRef, watch } from 'vue'
import { loadEvent, setEventPageIdentifier } from './openEvent'

function reportVisit(event: SportEventDetails, language: string): void {
  // Outrights have to leave before the next line, which reads a host and a guest.
  if (event.type === SportlineType.Outright || isPrerendering()) return
  const { host, guest } = event.competitors
  useAnalytics().visitSportEvent({
    eventId: event.id,
    home: host.name,
    homeLogo: host.logo,
    away: guest.name,
    awayLogo: guest.logo,
    scheduled: DateTime.withTimeStamp(event.kickoff).toISOString(),
    status: event.matchPhase,
    tournamentName: event.league.name,
    sport: event.sport.family,
    markets: event.markets,
    language,
  })
}

/** What goes on while the event page is shown. From one event to the next the page stays, and no hook runs. */
export function useEventPage(): void {
  const { actions } = useSportEventsDetailsModule()
  const store = useSportlineEventDetailsStore()
  const { currentRoute } = useAppRouter()
  const routes = useRouterStore()
  const { lang } = useI18nLocale()
  // Both watchers read this flag. Hiding the page makes their sources false, so showing the same
  // event again counts as a change and reports another visit.
  const isShown = shallowRef(false)

  useWhileShown(
    () => {
      isShown.value = true
      actions.setBackgroundUpdateEnabled(true)
    },
    () => {
      isShown.value = false
      actions.setBackgroundUpdateEnabled(false)
      setEventPageIdentifier({ sportFamily: '' })
    },
  )
  onBeforeUnmount(() => actions.clearDetails())

  // The source is the event's id only while the page is shown and the store is loaded. A refresh
  // that alters neither the id nor those flags reports nothing.
  watch(
    () => isShown.value && store.isLoaded && store.sportEventDetails?.id,
    (eventId) => eventId && store.sportEventDetails && reportVisit(store.sportEventDetails, lang.value),
  )

  // A navigation to another event that is called off after its prefetch step leaves the stores at that other event.
  watch(
    () => {
      const { name, params } = currentRoute.value
      // While a next route name is set this stays false, so a navigation still under way, with the
      // stores already ahead of the route, starts no reload.
      const isSettled = isShown.value && !routes.nextRouteName && name === RouteName.SPORT_EVENT_DETAILS
      return isSettled && params['id'] !== store.pageEventId
    },
    (isAstray) => isAstray && void loadEvent(currentRoute.value),
  )
}
