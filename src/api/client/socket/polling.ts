import { Timer } from '@/core/async'
import { AppError } from '@/core/errors'
import { logger } from '@/core/logging'
import { computed, toValue, watch, type MaybeRefOrGetter, type Ref } from 'vue'

/** How a store goes on getting its data while nothing is pushed. */
export interface SubscriptionPolling {
  /** Milliseconds until the first call, and from the end of each call to the next. */
  timeout: MaybeRefOrGetter<number>
  /** Nobody on the screen waits for the answer, so the question must be silent. */
  callback(silent: true): Promise<unknown>
  /** Also called at once when a customer logs in. */
  callOnLogin?: boolean | undefined
}

export interface PollingState {
  /** The data is of use at the moment. */
  readonly isActive: Readonly<Ref<boolean>>
  readonly isRunning: Readonly<Ref<boolean>>
  isLoggedIn(): boolean
  /** Hands a failure on to the application. */
  report(error: unknown): void
}

/** Calls for data while its subscription does not run, and once when it begins to run. */
export function startPolling(
  { timeout, callback, callOnLogin = false }: SubscriptionPolling,
  { isActive, isRunning, isLoggedIn, report }: PollingState,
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
      await callback(true)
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

  /** What the server pushed before it knew of the subscription is lost: a deposit during the start, for example. */
  async function catchUp(): Promise<void> {
    const mayShareAnswer = callsUnderWay > 0
    await call()
    // Equal calls share one answer, and that of an earlier call may be from before the subscription ran.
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

  watch(isRunning, (runs) => {
    if (runs) void catchUp()
  })
}
