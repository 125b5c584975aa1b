import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { nextFrame } from '@/core/utils/dom'
import { frameHeading, shownHeadings } from '@/ui-kit/base/shownHeadings'
import { watch, type Ref } from 'vue'
import type { RouteLocationNormalizedLoaded } from 'vue-router'

const isFocusLost = () => document.activeElement === document.body

/**
 * A screen reader says nothing of a new page until the focus comes to it, so its heading takes the focus. A page that
 * has put it into a field keeps it there, and so does a dialog.
 */
export function useHeadingFocus(route: Ref<RouteLocationNormalizedLoaded>): void {
  const dialogs = useDialogsStore()
  let heading: HTMLElement | null = null
  let isAwaited = false

  function focusHeading(): void {
    if (dialogs.currentDialog || document.activeElement?.matches('input, textarea, select')) return
    heading = document.querySelector('h1')
    isAwaited = !heading
    if (!heading) return
    heading.tabIndex = -1
    heading.focus({ preventScroll: true })
  }

  watch(
    () => [route.value.name, route.value.path] as const,
    async ([name], [previousName]) => {
      if (!previousName) return
      // By then the frame has changed its own heading with the page's, and to focus it lays out nothing twice.
      await nextFrame()
      // A filter of the page leads to an address as well, and whoever uses it stays there.
      if (name !== previousName || isFocusLost()) focusHeading()
    },
    { flush: 'post' },
  )

  // A page's own title may come with its data, in place of the heading that the frame has had for it.
  watch(
    [shownHeadings, frameHeading],
    () => {
      if (isAwaited || (heading && !heading.isConnected && isFocusLost())) focusHeading()
    },
    { flush: 'post' },
  )
}
