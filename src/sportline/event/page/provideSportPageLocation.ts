import {
  resolveCybersportPageLink,
  resolveLivePageLink,
  resolvePrematchSportPageLink,
  SportlineType,
  SportSegmentId,
  useSportEventsDetailsModule,
  type SportElement,
} from '@/sportline/data'
import { SportEventsListInjectionKey } from '@/sportline/screens'
import { provide } from 'vue'

/** From a live event a sport leads to its live list, from any other to its pre-match list. */
export function provideSportPageLocation(): void {
  const { getters } = useSportEventsDetailsModule()

  provide(SportEventsListInjectionKey.GetSportPageLocation, ({ sport }: SportElement) => {
    if (sport.segment.id === SportSegmentId.CyberSport) return resolveCybersportPageLink()
    const isLive = getters.sportEventDetails?.type === SportlineType.Live
    return (isLive ? resolveLivePageLink : resolvePrematchSportPageLink)(sport.navigationParameters)
  })
}
