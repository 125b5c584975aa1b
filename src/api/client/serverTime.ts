import { isNumber } from '@/core/guards'
import { getBaseRestClient } from './clients'

export interface ServerTimeApi {
  /** The server's time at this moment, in milliseconds. */
  syncServerTime(): Promise<number>
}

export function getServerTimeApi(): ServerTimeApi {
  return {
    syncServerTime: () =>
      getBaseRestClient().request({ id: 'time/sync', endpoint: '/time', guard: isNumber, silent: true }),
  }
}
