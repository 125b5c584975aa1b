import { ErrorHandlerType } from '@/api'
import { loadInBackground } from '@/core/async'
import { useSiteConfigStore } from '@/core/app/stores/site-config'

/** Tells the phone's error reporter what to report, when the site wants reports. */
export async function startErrorReporting(): Promise<void> {
  const { errorHandlerSettings: settings, errorReportingOptions } = useSiteConfigStore()
  if (!settings?.enabled || settings.errorHandlerType !== ErrorHandlerType.SENTRY) return
  const { initErrorReporter } = await loadInBackground(() => import('./errorReporter'))
  initErrorReporter(errorReportingOptions, settings.ignoredErrors)
}
