import type { DowntimeConfig } from '@/api'

const hour = 3_600_000

/** Whether customers are told of a downtime at this moment. A lead of less than no hours means: from now on. */
export function isDowntimeAlertDue(downtime: DowntimeConfig | null | undefined, now: number): boolean {
  const { enabled, visibleBeforeHours, interval } = downtime ?? {}
  if (!enabled || !interval || interval.shown || now > interval.to) return false
  const lead = visibleBeforeHours ?? 0
  return lead < 0 || now + lead * hour >= interval.from
}
