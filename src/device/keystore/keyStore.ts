import { logger } from '@/core/logging'
import { getPhonePlugins, inTime } from '@/device/plugins'

export type KeyStoreKey =
  | 'authData'
  | 'appGUID'
  | 'biometricAuthToken'
  /** Of an older version; only read and removed. */
  | 'fingerprintToken'
  | 'IS_FIRST_LAUNCH'

type KeyStorePlugin = NonNullable<ReturnType<typeof getPhonePlugins>['keyStore']>

let lastOperation: Promise<unknown> = Promise.resolve()

/** One after another, so that a read sees the write that was asked for before it. */
function inTurn<T>(operation: (store: KeyStorePlugin) => Promise<T>, withoutStore: () => T): Promise<T> {
  const run = async () => {
    const { keyStore } = getPhonePlugins()
    return keyStore ? inTime(operation(keyStore)) : withoutStore()
  }
  const result = lastOperation.then(run, run)
  lastOperation = result.catch(() => undefined)
  return result
}

/** The phone's key store: the only place for what must stay secret. Each operation rejects when the store fails. */
export const keyStore = {
  get: (key: KeyStoreKey): Promise<string | null> =>
    inTurn(
      async (store) => (await store.get(key)) ?? null,
      () => null,
    ),
  set: (key: KeyStoreKey, value: string): Promise<void> =>
    inTurn(
      (store) => store.set(key, value),
      () => logger.warn(`[KeyStore]: No key store, "${key}" is lost`),
    ),
  remove: (key: KeyStoreKey): Promise<void> =>
    inTurn(
      (store) => store.remove(key),
      () => undefined,
    ),
}
