import { AppBusEvent } from '@/core/bus'
import { computed, onScopeDispose, type Ref, watch } from 'vue'
import { intervalOfTimer } from './intervals'
import { useModuleTimersStore } from './moduleTimers.store'
import { refreshOnEvents } from './refreshOnEvents'
import { RefreshTimer } from './refreshTimer'

export interface SyncStateOptions {
  suspendedByDefault?: boolean
  /** For data that is the same for guests and customers. */
  disableLoginLogoutHandlers?: boolean
}

/**
 * Keeps a set-up store fresh for as long as the application runs: by timer, and when the customer logs in or out or all
 * stores are asked to resynchronise. The first data is the store's own business. `timer` is a name in the site
 * configuration, or the store's own interval in milliseconds; one that is not above 0 stops it.
 */
export function useSyncState(
  sync: (silent: boolean) => Promise<unknown>,
  timer: string | Readonly<Ref<number>>,
  { suspendedByDefault = false, disableLoginLogoutHandlers = false }: SyncStateOptions = {},
): { pauseSyncState: () => void; resumeSyncState: () => void } {
  if (!timer) throw new Error('Please provide timerName to use syncState')
  const timers = useModuleTimersStore()
  const interval = typeof timer === 'string' ? computed(() => intervalOfTimer(timers, timer)) : timer
  const refreshTimer = new RefreshTimer(sync, () => interval.value)
  let suspended = suspendedByDefault

  function pauseSyncState(): void {
    suspended = true
    refreshTimer.stop()
  }
  function resumeSyncState(): void {
    if (!suspended) return
    suspended = false
    refreshTimer.start()
  }

  if (!suspended) refreshTimer.start()
  onScopeDispose(pauseSyncState, true)
  watch(interval, () => {
    if (!suspended) refreshTimer.start()
  })
  // Suspended stores hear them too: only the timer is suspended.
  refreshOnEvents(
    disableLoginLogoutHandlers
      ? [AppBusEvent.SYNC_STORE_STATE]
      : [AppBusEvent.SYNC_STORE_STATE, AppBusEvent.USER_LOGIN, AppBusEvent.USER_LOGOUT],
    sync,
  )
  return { pauseSyncState, resumeSyncState }
}
