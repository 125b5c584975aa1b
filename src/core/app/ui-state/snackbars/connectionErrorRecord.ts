import { JsonUtils } from '@/core/async'
import { toLogData } from '@/core/errors'
import { isArray } from '@/core/guards'
import { isDebugEnabled } from '@/core/logging'
import { localStorageManager } from '@/core/storage'

const recordKey = 'ApiConnectionErrors'
const maxErrors = 10

/** Keeps the last lost connections for a developer who reads them on the phone; only while debugging is on. */
export function recordConnectionError(error: Error | undefined): void {
  if (!isDebugEnabled()) return
  try {
    const stored = JsonUtils.parse(localStorageManager.getItem(recordKey) ?? '[]')
    const fields = toLogData(error ?? { name: 'Unknown error' }) as object
    const errors = [...(isArray(stored) ? stored : []), { date: new Date().toISOString(), ...fields }]
    localStorageManager.setItem(recordKey, JsonUtils.stringify(errors.slice(-maxErrors), { defaultValue: '[]' }))
  } catch {
    // The customer is asked whether to try again all the same.
  }
}
