/*
 * Follows the site configuration with two watchers, one for each tracker, which also run once at
 * the start. The Metrika counter is registered after a delay, and the visit is reported right
 * behind it; the Google counter gets its number at once.
 */
import { Timer } from '@/core/async'
import { EnvKey, getEnv } from '@/core/env'
import { useErrorsConverter } from '@/core/errors'
import { logger } from '@/core/logging'
import { useTheme } from '@/core/app/ui-state/theme'
import { useCustomerDataStore } from '@/customer/session'
import {
  GoogleTagManager,
  MetrikaGoal,
  provideReports,
  reports,
  useAnalytics,
  useYandexMetrika,
  type CounterConfig,
} from '@/device/services/analytics'
import { watch } from 'vue'
import { useMetricsStore } from './metrics.store'

/** Away from the first page, which needs the phone's power and connection for itself. */
const registrationDelay = 6_000

/** Keeps the trackers as the site configuration wants them, for as long as the application runs. */
export function startMetrics(): void {
  provideReports(reports)
  const metrics = useMetricsStore()
  const counter = useYandexMetrika()
  let timer = 0

  watch(
    () => metrics.hasYandexMetrikaConfig,
    (hasConfig) => {
      // A registration still waiting is dropped first. If the configuration goes away after two of
      // the six seconds, nothing is registered; if it comes back, the six seconds start anew.
      Timer.clearTimeout(timer)
      counter.setDefaultOptions({ collectQueues: hasConfig })
      if (!hasConfig) counter.unregister()
      else
        timer = Timer.setTimeout(
          () => metrics.yandexMetrikaConfig && register(metrics.yandexMetrikaConfig),
          registrationDelay,
        )
    },
    { immediate: true },
  )
  watch(
    () => metrics.googleCounterId,
    (id) => id && GoogleTagManager.getInstance().setCounterId(id),
    { immediate: true },
  )
}

function register(config: CounterConfig) {
  useYandexMetrika()
    .register(config, { collectQueues: true })
    .catch((error: unknown) => {
      const { convertToBaseError } = useErrorsConverter()
      logger.warn(`Registration error: yandexMetrikaConfig: ${JSON.stringify(config)}`, convertToBaseError(error))
    })
  // Does not wait for the outcome of the registration, whose failure is only logged.
  reportVisit()
}

/**
 * Reads the customer at the moment of the report: a login that follows later sends no second one
 * from here.
 */
function reportVisit() {
  const analytics = useAnalytics()
  const { login, countryName, vipStatus } = useCustomerDataStore()
  if (login) {
    const currentTheme = useTheme().theme.value
    analytics.yandexZInit({ userId: login, country: countryName, customerType: String(vipStatus || ''), currentTheme })
    return
  }
  analytics.push(MetrikaGoal.Z_INIT, {
    type: { [getEnv(EnvKey.PLATFORM)]: getEnv(EnvKey.LAYOUT) },
    webVersion: getEnv('version'),
  })
}
