import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'

/** All ways to support share one analytics goal; the details tell them apart. */
export function reportSupport(supportDetails: Record<string, unknown>): void {
  useAnalytics().push(MetrikaGoal.Z_OPEN_SUPPORT_PAGE, { supportDetails })
}
