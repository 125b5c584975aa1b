import { getRootSettings } from '@/api'
import { getApi1Url, getApi2Url, getApiClient, getServerTimeApi } from '@/api/client'
import { sleep } from '@/core/async'
import { toError } from '@/core/errors'
import { RouteName } from '@/core/routing'
import { randomHex } from '@/core/utils/text'
import { getNativeAppConfig } from '@/device/plugins'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { isNavigationFailure, NavigationFailureType, type Router } from 'vue-router'
import { markStart, measure, type Measurement } from './performanceMeasures'

type MeasureName = 'APP_LAUNCH' | 'LIVE_OPEN' | 'API_CALL' | 'API_PROXY_CALL'

enum Status {
  STARTED = 1,
  SUCCESS = 2,
  FAILED = 3,
}

/** The pages need time to come to rest, or one measure would disturb the next. */
const pause = { afterPage: 3_000, afterCall: 2_000 }

const createRunId = () => randomHex(7)

/** `btoa` takes characters of one byte only. */
const toBase64 = (text: string) => btoa(String.fromCharCode(...new TextEncoder().encode(text)))

async function open(router: Pick<Router, 'push'>, name: string) {
  const failure = await router.push({ name })
  // A test that begins on the page is at its first stop already.
  if (failure && !isNavigationFailure(failure, NavigationFailureType.duplicated)) throw failure
}

/** A self-test for customers who write to the support. Its result is a code that the support can read. */
export const useDiagnosticsStore = defineStore('diagnostics', () => {
  const measures = shallowRef<Partial<Record<MeasureName, Measurement>>>({})
  const diagnosticsStatus = shallowRef<Status>()
  const diagnosticsError = shallowRef('')
  const runId = shallowRef(createRunId())

  const diagnosticsData = computed(() => {
    const { appBuildId, appSkin, appStore, apkVersion, artifact } = getNativeAppConfig()
    const addresses = { api1: getApi1Url(), api2: getApi2Url() }
    const report = { measures: measures.value, appBuildId, appSkin, appStore, apkVersion, artifact, ...addresses }
    return runId.value + toBase64(JSON.stringify(report, null, 2))
  })

  function take(name: MeasureName, taken = measure(name)) {
    measures.value = { ...measures.value, [name]: taken }
  }

  function clear() {
    diagnosticsStatus.value = undefined
    diagnosticsError.value = ''
  }

  async function startDiagnostics(router: Pick<Router, 'push'>): Promise<void> {
    if (diagnosticsStatus.value === Status.STARTED) return
    clear()
    runId.value = createRunId()
    diagnosticsStatus.value = Status.STARTED
    try {
      await run(router)
      diagnosticsStatus.value = Status.SUCCESS
    } catch (error) {
      diagnosticsError.value = toError(error).message
      diagnosticsStatus.value = Status.FAILED
    }
  }

  async function run(router: Pick<Router, 'push'>) {
    await open(router, RouteName.HOME)
    await sleep(pause.afterPage)

    markStart('LIVE_OPEN')
    await open(router, RouteName.SPORTLINE_LIVE_EVENTS)
    take('LIVE_OPEN')
    await sleep(pause.afterPage)

    markStart('API_CALL')
    await getServerTimeApi().syncServerTime()
    take('API_CALL')
    await sleep(pause.afterCall)

    // Alone in its batch, and without the wait for others.
    const client = getApiClient()
    await client.flush()
    markStart('API_PROXY_CALL')
    const answer = getRootSettings(
      client,
      (data) => data.queries.system.rootSettings,
      { options: {} },
      { silent: true },
    )
    await Promise.all([answer, client.flush()])
    take('API_PROXY_CALL')
  }

  return {
    measures,
    diagnosticsData,
    diagnosticsStatus,
    diagnosticsError,
    isDiagnosticsInProgress: computed(() => diagnosticsStatus.value === Status.STARTED),
    isDiagnosticsSuccess: computed(() => diagnosticsStatus.value === Status.SUCCESS),
    isDiagnosticsFailed: computed(() => diagnosticsStatus.value === Status.FAILED),

    startDiagnostics,
    /** Only the first call finds the mark that the shell page has set. */
    measureAppLaunch: (launch?: Measurement) => take('APP_LAUNCH', launch),
    clear,
  }
})
