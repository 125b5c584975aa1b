import type { IgnoredErrorRule } from '@/api'
import { EnvKey, getEnv } from '@/core/env'
import { toLogData } from '@/core/errors'
import { useCustomerDataStore } from '@/customer/session'
import { initNativeErrorReporting } from '@/device/phone'
import { isReportingWhitelistedError } from './isReportingWhitelistedError'

export function initErrorReporter(
  options: Readonly<Record<string, unknown>>,
  ignoredErrors: readonly IgnoredErrorRule[] | null,
): void {
  initNativeErrorReporting({
    ...options,
    initialScope: {
      tags: {
        release: getEnv('version'),
        platform: getEnv(EnvKey.PLATFORM),
        layout: getEnv(EnvKey.LAYOUT),
        cl: useCustomerDataStore().login,
      },
    },
    // Reports leave the phone past our own log, so they lose their secrets here.
    beforeSend: (event: unknown, hint?: { originalException?: unknown }) =>
      isReportingWhitelistedError(hint?.originalException, ignoredErrors) ? null : toLogData(event),
  })
}
