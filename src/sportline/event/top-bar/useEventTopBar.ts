/*
 * Gathers what the top bar of an event page shows: title, background, status panel and the switch
 * between headline slides. Everything derives from the event in the details module and the shared
 * slide state, and follows them reactively. The exception is `showTitle`, which is worked out anew
 * on scroll messages only. The status bar colour is the one effect outside: it is set in the theme
 * store while the page is shown and taken back when it is hidden.
 */
import { useI18n } from '@/core/app/i18n'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { AppBusEvent, useEventBusSubscription } from '@/core/bus'
import { DateTime, LocaleDate } from '@/core/utils/date'
import { useWhileShown } from '@/core/utils/dom'
import {
  EventDetailsSlideId,
  sharedComputed,
  SportEventStatus,
  SportlineType,
  useSportEventsDetailsModule,
} from '@/sportline/data'
import { IconName, IconSize } from '@/ui-kit/enums'
import { computed, shallowRef, watch } from 'vue'
import { headlineId } from '../headline/headlineId'
import { useHeadlineSlides } from '../headline/slides'
import { useSportBackground } from '../headline/useSportBackground'

/**
 * Each id that `useHeadlineSlides` can give needs an entry, since `switcherOptions` destructures
 * the look it finds.
 */
const slideLooks = {
  [EventDetailsSlideId.Info]: { iconName: IconName.SCORE_CORDOVA, key: 'DUV2_INFORMATION' },
  [EventDetailsSlideId.LiveStream]: { iconName: IconName.STREAM_CORDOVA, key: 'DUV2_SPORT_EVENTS_FILTER_STREAM' },
  [EventDetailsSlideId.LiveWidget]: { iconName: IconName.FIELD_CORDOVA, key: 'DUV2_MATCH_STATISTIC' },
}

/** The title comes when no more than this is left of the headline. */
const headlineRest = 16

/** The phone's status bar lies on the top bar, and needs light letters on a sport's colour. */
function useStatusBarColor(isColored: () => boolean): void {
  const theme = useThemeStore()
  const isShown = shallowRef(false)
  useWhileShown(
    () => (isShown.value = true),
    () => {
      isShown.value = false
      // Reset directly, because the watcher below runs later and stops with its component; the
      // colour would otherwise outlast the page.
      theme.setCustomStatusbarColor(false)
    },
  )
  // Watches a boolean, not the colour, so going from one coloured sport to another does not call
  // the store again.
  watch(() => isShown.value && isColored(), theme.setCustomStatusbarColor)
}

export function useEventTopBar() {
  const { $t } = useI18n()
  const { isLoggedIn } = useIsLoggedIn()
  const { getters } = useSportEventsDetailsModule()
  const { slideIds, activeSlideId, goToSlide } = useHeadlineSlides()

  const sportEvent = computed(() => getters.sportEventDetails)
  const backgroundColor = useSportBackground(() => sportEvent.value?.sport)
  useStatusBarColor(() => Boolean(backgroundColor.value))

  // An outright has no pair to name and goes by its own name; without an event the title is empty.
  const title = computed(() => {
    const event = sportEvent.value
    if (!event || event.type === SportlineType.Outright) return event?.name ?? ''
    return `${event.competitors.host.name} • ${event.competitors.guest.name}`
  })

  // An event that is not live shows its kickoff, whatever its status. A live one has a panel only
  // once closed.
  const statusPanel = sharedComputed(() => {
    const event = sportEvent.value
    if (event && event.type !== SportlineType.Live) {
      const subText = LocaleDate.create(event.kickoff, getters.datePattern).toLocaleDate()
      return { text: DateTime.withTimeStamp(event.kickoff).toTime(), subText }
    }
    // A missing event counts as finished only when the content is ready; before that it may still
    // be loading, and there is no panel.
    const isClosed = getters.isReadyForDisplayContent && (!event || event.status === SportEventStatus.Closed)
    return isClosed ? { text: $t('DUV2_SPORT_EVENT_FINISHED') } : undefined
  })

  const switcherOptions = sharedComputed(() =>
    slideIds.value.map((id) => {
      const { iconName, key } = slideLooks[id]
      return { id, iconName, iconSize: IconSize.SIZE_18, ariaLabel: $t(key) }
    }),
  )
  // A single slide leaves nothing to switch to.
  const showWidgetSwitcher = computed(() => sportEvent.value?.type === SportlineType.Live && slideIds.value.length > 1)

  const showTitle = shallowRef(false)
  useEventBusSubscription(AppBusEvent.LAYOUT_CONTENT_SCROLL, ({ scrollTop }) => {
    // With neither panel nor switcher the middle of the bar is free, so the title comes with the
    // first scrolled pixel.
    if (!statusPanel.value && !showWidgetSwitcher.value) {
      showTitle.value = scrollTop > 0
      return
    }
    // Measured at each scroll, as the headline's height can change. At a height of 200 the title
    // appears once `scrollTop` exceeds 184. Without the check for 0, a missing headline would give
    // a limit of -16 and show the title at the top.
    const height = document.getElementById(headlineId)?.offsetHeight ?? 0
    showTitle.value = height > 0 && scrollTop > height - headlineRest
  })

  return {
    sportEvent,
    backgroundColor,
    title,
    showTitle,
    statusPanel,
    switcherOptions,
    showWidgetSwitcher,
    activeSlideId,
    goToSlide,
    canSubscribeEvent: computed(
      () =>
        sportEvent.value?.type === SportlineType.Prematch &&
        isLoggedIn.value &&
        getters.isEventChangeSubscriptionEnabled,
    ),
  }
}
