import { ErrorHandlerType } from '@/api'
import { EnvKey, getEnv } from '@/core/env'
import { toLogData } from '@/core/errors'
import { useSiteConfigStore } from '@/core/stores/site-config'
import { useCustomerDataStore } from '@/customer/session'
import { initNativeErrorReporting } from '@/device/phone'

/** Tells the phone's error reporter what to report, when the site wants reports. */
export async function startErrorReporting(): Promise<void> {
  const { errorHandlerSettings: settings, errorReportingOptions } = useSiteConfigStore()
  if (!settings?.enabled || settings.errorHandlerType !== ErrorHandlerType.SENTRY) return

  const { isReportingWhitelistedError } = await import('@/api/error-reporting')
  initNativeErrorReporting({
    ...errorReportingOptions,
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
      isReportingWhitelistedError(hint?.originalException, settings.ignoredErrors) ? null : toLogData(event),
  })
}
