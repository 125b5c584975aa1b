import type { RouteLocationNormalizedLoaded } from 'vue-router'
import { dropUnreadTaps } from './dropUnreadTaps'
import { useHeadingFocus } from './useHeadingFocus'

/** What the frame adds to taps and focus. Nobody needs it before the first screen, which stays lighter without it. */
export function useTapsAndFocus(route: RouteLocationNormalizedLoaded): void {
  dropUnreadTaps()
  useHeadingFocus(route)
}
