import { Timer } from '@/core/async'
import { AppError } from '@/core/errors'
import { logger } from '@/core/logging'
import { computed, toValue, watch, type MaybeRefOrGetter, type Ref } from 'vue'

/** How a store goes on getting its data while nothing is pushed. */
export interface SubscriptionPolling {
  /** Milliseconds until the first call, and from the end of each call to the next. */
  timeout: MaybeRefOrGetter<number>
  callback(): Promise<unknown>
  /** Also called at once when a customer logs in. */
  callOnLogin?: boolean | undefined
}

export interface PollingState {
  /** The data is of use at the moment. */
  readonly isActive: Readonly<Ref<boolean>>
  /** It is also switched on, so it should run. */
  readonly isWanted: Readonly<Ref<boolean>>
  readonly isRunning: Readonly<Ref<boolean>>
  isLoggedIn(): boolean
  /** Hands a failure on to the application. */
  report(error: unknown): void
}

/** Calls for data while its subscription does not run, and once when it runs again after a gap. */
export function startPolling(
  { timeout, callback, callOnLogin = false }: SubscriptionPolling,
  { isActive, isWanted, isRunning, isLoggedIn, report }: PollingState,
): void {
  const isPolling = computed(() => isActive.value && !isRunning.value)
  let timer = 0
  /** Grows with every change; a call from an earlier period arms no further one. */
  let period = 0
  let lastFailure: string | undefined
  let callsUnderWay = 0

  async function call(): Promise<void> {
    callsUnderWay += 1
    try {
      await callback()
      lastFailure = undefined
    } catch (error) {
      const failure = error instanceof AppError ? error.code.toString() : String(error)
      // A lasting failure must not open a dialog at every call.
      if (failure === lastFailure) logger.warn('[WebSocket] Polling still fails', error)
      else report(error)
      lastFailure = failure
    } finally {
      callsUnderWay -= 1
    }
  }

  /** What was pushed while the socket was away is lost. */
  async function catchUp(): Promise<void> {
    const mayShareAnswer = callsUnderWay > 0
    await call()
    // Equal calls share one answer, and that of an earlier call may be from before the subscription ran again.
    if (mayShareAnswer) await call()
  }

  async function callAndArm(): Promise<void> {
    const started = period
    await call()
    if (started === period && isPolling.value) arm()
  }

  function arm(): void {
    timer = Timer.setTimeout(() => void callAndArm(), toValue(timeout))
  }

  if (isPolling.value) arm()
  watch(
    [isPolling, () => toValue(timeout), () => callOnLogin && isActive.value && isLoggedIn()],
    ([polls, , isIn], [, , wasIn]) => {
      period += 1
      Timer.clearTimeout(timer)
      if (isIn && !wasIn) void callAndArm()
      else if (polls) arm()
    },
  )

  let hasRun = false
  watch([isWanted, isRunning], ([wanted, running]) => {
    if (running && hasRun) void catchUp()
    hasRun = wanted && (running || hasRun)
  })
}
