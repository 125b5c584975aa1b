import { getIdentificationState, type IdentState } from '@/api'
import { freshRead, getApiClient, type GqlRequestOptions } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { noop, promiseTimeout, RequestOrder } from '@/core/async'
import { useAwaitCondition } from '@/core/utils/dom'
import { useCustomerDataStore, useCustomerMemory, useSessionEnd, useUserStore } from '@/customer/session'
import { computed, shallowRef } from 'vue'

/** How long a load that hangs may hold up those who come after it. */
const patience = 10_000

interface InitOptions {
  force?: boolean
  /** For those who merely accompany a page. */
  silent?: boolean
}

const atMost = (timeout: number, promise: Promise<unknown>) => promiseTimeout({ promise, timeout }).then(noop, noop)

/** The part of the store that holds the server's record and asks for it. */
export function useStateLoading() {
  const auth = useAuthStore()
  const rememberCustomer = useCustomerMemory()

  const identificationState = shallowRef<IdentState | null>(null)
  const isStateReady = computed(() => auth.isLoggedIn && identificationState.value !== null)
  /** The server has answered, if only that it has no record. */
  const isStateAnswered = shallowRef(false)
  const { awaitCondition: awaitState } = useAwaitCondition({ value: isStateReady, condition: (isReady) => isReady })

  let runningLoad: Promise<void> | undefined
  let waitingReload: Promise<void> | undefined
  let hasFirstLoadFailed = false
  const order = new RequestOrder()

  useSessionEnd(() => {
    identificationState.value = null
    isStateAnswered.value = false
    runningLoad = waitingReload = undefined
    hasFirstLoadFailed = false
  })

  /** For a record that an action has answered. */
  function setIdentificationState(state: IdentState | null): void {
    order.dropAll()
    isStateAnswered.value = true
    identificationState.value = state
  }

  async function request(options: GqlRequestOptions): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const counts = order.begin()
    const { identState } = await getIdentificationState(
      getApiClient(),
      (data) => data.queries.identification.getState,
      {},
      options,
    )
    if (!isSameCustomer() || !counts()) return
    isStateAnswered.value = true
    if (identState) identificationState.value = identState
  }

  function load(options: GqlRequestOptions = {}): Promise<void> {
    const loading = request(options).finally(() => {
      if (runningLoad === loading) runningLoad = undefined
    })
    runningLoad = loading
    return loading
  }

  const loadAfresh = (silent = false) => load(freshRead(silent))

  function reload(): Promise<void> {
    if (waitingReload) return waitingReload
    if (!runningLoad) return loadAfresh()
    const isSameCustomer = rememberCustomer()
    waitingReload = atMost(patience, runningLoad).then(() => {
      if (!isSameCustomer()) return undefined
      waitingReload = undefined
      return loadAfresh()
    })
    return waitingReload
  }

  /** Makes sure that a record is held; with `force`, one that was asked for after this call. */
  async function initState({ force = false, silent = false }: InitOptions = {}): Promise<void> {
    if (!auth.isLoggedIn) return
    const isSameCustomer = rememberCustomer()
    try {
      await obtainState({ force, silent }, isSameCustomer)
    } catch (error) {
      if (isSameCustomer() && !isStateReady.value) hasFirstLoadFailed = true
      throw error
    }
  }

  async function obtainState({ force, silent }: InitOptions, isSameCustomer: () => boolean): Promise<void> {
    if (!useCustomerDataStore().isLoaded) await useUserStore().loadCustomerData(silent)
    if (!isSameCustomer()) return

    if (force) return reload()
    if (isStateReady.value) return
    if (!runningLoad) return load({ silent })
    await atMost(patience, awaitState())
    if (isSameCustomer() && !isStateReady.value) await loadAfresh(silent)
  }

  /** Never rejects: when the time is up, the caller goes on without a record. */
  function waitForGettingIdentificationState(timeoutMs = 5000): Promise<void> {
    initState().catch(noop)
    return atMost(timeoutMs, awaitState())
  }

  /**
   * Keeps a held record fresh. It never makes the first load, but repeats one that has failed: without a record the
   * slip takes no bet, even from an identified customer.
   */
  async function refresh(silent: boolean): Promise<void> {
    if (isStateReady.value || hasFirstLoadFailed) await load({ silent })
  }

  return {
    identificationState,
    isStateReady,
    isStateAnswered,
    setIdentificationState,
    initState,
    waitForGettingIdentificationState,
    refresh,
  }
}
