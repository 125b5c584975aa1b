/*
 * Derives a row's link from its event and opens the event's page on a tap. The event gives a
 * location, the router turns it into an `href`, and a plain click pushes the same location.
 */
import { useAppRouter } from '@/core/app/stores/router'
import { resolveSportEventDetailsPageLink, type SportEvent } from '@/sportline/data'
import { Tag } from '@/ui-kit/enums'
import { guardLinkClick } from '@/ui-kit/navigation/guardLinkClick'
import { resolveTarget } from '@/ui-kit/navigation/resolveTarget'
import { computed, type Ref } from 'vue'

/** The way from a row to its event's page. `onOpen` hears of every tap that the application has taken. */
export function useEventLink(
  sportEvent: Readonly<Ref<SportEvent | undefined>>,
  getActiveEventId: () => string | undefined,
  onOpen: () => void,
) {
  const router = useAppRouter()
  const parameters = computed(() => sportEvent.value?.navigationParameters)
  // Also true when there is neither an event nor an active id, as both sides are then undefined.
  const isOpenAlready = computed(() => sportEvent.value?.id === getActiveEventId())
  const location = computed(() =>
    parameters.value && !isOpenAlready.value ? resolveSportEventDetailsPageLink(parameters.value) : undefined,
  )
  const href = computed(() => location.value && resolveTarget(router, location.value)?.href)

  function openEventPage(): void {
    // The push is not awaited, and `onOpen` runs even when there is nowhere to go, as on the event
    // already open.
    if (location.value && href.value) void router.push(location.value)
    onOpen()
  }

  return {
    eventLinkTag: computed(() => (isOpenAlready.value ? Tag.DIV : Tag.A)),
    href,
    openEventPage,
    onLinkClick(event: MouseEvent): void {
      if (guardLinkClick(event)) openEventPage()
    },
  }
}
