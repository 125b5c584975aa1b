import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import { EventDetailsSlideId, useSportEventsDetailsModule } from '@/sportline/data'
import { computed } from 'vue'

export enum HeadlineSlideAnalyticsEvent {
  EVENT_BUTTONS = 'button',
  EVENT_KNOBS = 'knobs',
  EVENT_SWIPE = 'swipe',
  EVENTS_CAROUSEL = 'carousel',
  EVENTS_CHANGE_SLIDE = 'changeSlide',
  EVENT_CATEGORY = 'SportEventDetailsHeadlineMobile',
}

function reportChange(source: HeadlineSlideAnalyticsEvent, isWrapAround: boolean): void {
  const { EVENT_CATEGORY, EVENTS_CAROUSEL, EVENTS_CHANGE_SLIDE } = HeadlineSlideAnalyticsEvent
  useAnalytics().push(MetrikaGoal.USER_ACTIONS, {
    [EVENT_CATEGORY]: { ...(isWrapAround && { [EVENTS_CAROUSEL]: source }), [EVENTS_CHANGE_SLIDE]: source },
  })
}

/** The slides of the headline. The headline and the top bar's switcher both go by this, so they always agree. */
export function useHeadlineSlides() {
  const { state, getters, actions } = useSportEventsDetailsModule()

  const slideIds = computed(() => [
    EventDetailsSlideId.Info,
    ...(getters.isStreamAvailable ? [EventDetailsSlideId.LiveStream] : []),
    ...(getters.liveWidgetType ? [EventDetailsSlideId.LiveWidget] : []),
  ])
  // The remembered slide stays remembered when this event lacks it.
  const activeSlideId = computed(
    () => slideIds.value.find((id: string) => id === state.defaultSwiperSlideId) ?? EventDetailsSlideId.Info,
  )

  function goToSlide(id: string): void {
    reportChange(HeadlineSlideAnalyticsEvent.EVENT_BUTTONS, false)
    actions.saveSwiperSlideId(id)
  }

  function moveBy(step: 1 | -1, source = HeadlineSlideAnalyticsEvent.EVENT_KNOBS): void {
    const ids = slideIds.value
    if (ids.length < 2) return
    const neighbour = ids[ids.indexOf(activeSlideId.value) + step]
    reportChange(source, !neighbour)
    actions.saveSwiperSlideId(neighbour ?? ids.at(step > 0 ? 0 : -1) ?? EventDetailsSlideId.Info)
  }

  return { slideIds, activeSlideId, goToSlide, moveBy }
}

/** Up to so many pixels a touch is a tap. */
const longestTap = 30

/** Listeners for an element. A swipe to the left is a step forward. */
export function useSlideSwipe(onSwipe: (step: 1 | -1) => void) {
  let startX = 0
  return {
    handleTouchStart: ({ touches }: TouchEvent) => void (startX = touches[0]?.pageX ?? 0),
    handleTouchEnd({ changedTouches }: TouchEvent): void {
      const distance = startX - (changedTouches[0]?.pageX ?? startX)
      if (Math.abs(distance) > longestTap) onSwipe(distance > 0 ? 1 : -1)
    },
  }
}
