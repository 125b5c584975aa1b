import { noop } from '@/core/async'

/** What application state reports to the trackers, which stand in a room above it. */
export interface Analytics {
  push(goal: string, parameters: Record<string, unknown>): void
  clickMap(record: Record<string, unknown>): void
}

let analytics: Analytics = { push: noop, clickMap: noop }

/** The shell hands the trackers over before it makes the first store. */
export function provideAnalytics(provided: Analytics): void {
  analytics = provided
}

export function getAnalytics(): Analytics {
  return analytics
}
