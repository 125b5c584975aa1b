import type { AppRouter } from '@/core/app/stores/router'
import { dropUnreadTaps } from '@/shell/layout/dropUnreadTaps'
import { useHeadingFocus } from '@/shell/layout/useHeadingFocus'
import { startMetrics } from './startMetrics'

/** What holds for all pages as long as the application runs, and what the first screen can do without. */
export function startCompanions({ currentRoute }: AppRouter): void {
  dropUnreadTaps()
  useHeadingFocus(currentRoute)
  startMetrics()
}
