import { getServerTimeApi } from '@/api/client'
import { useSyncState } from '@/core/app/stores/modules'
import { ServerTime } from '@/core/utils/date'
import { defineStore } from 'pinia'

/** Keeps the difference between the phone's clock and the server's. */
export const useSyncDateTimeStore = defineStore('sync-date-time', () => {
  async function syncServerTime() {
    ServerTime.setServerTime(await getServerTimeApi().syncServerTime())
  }
  useSyncState(syncServerTime, 'sync-date-time')

  return { syncServerTime }
})
