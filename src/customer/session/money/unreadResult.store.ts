import { defineStore } from 'pinia'
import { useSessionEnd } from '../state/sessionEnd'
import { keepOpenWrite, type OpenWrite } from './openWrites'

/**
 * What tells the customer of a write closes with the session. Those who have not read that it was carried out would do
 * the same again, so it is open again then, and their next try learns of it.
 */
export const useUnreadResultStore = defineStore('unread-result', () => {
  let lastDone: OpenWrite | undefined
  const unread = new Set<OpenWrite>()

  useSessionEnd(() => {
    for (const write of unread) keepOpenWrite(write)
    unread.clear()
    lastDone = undefined
  })

  /** Nothing when the last write was not carried out. */
  function setLastDone(write: OpenWrite | undefined) {
    lastDone = write
  }

  /** For whoever tells of the last write: `closing` ends when that leaves the screen. */
  async function markUnreadUntil(closing: Promise<unknown>): Promise<void> {
    const write = lastDone
    lastDone = undefined
    if (write) unread.add(write)
    await closing.finally(() => write && unread.delete(write))
  }

  return { setLastDone, markUnreadUntil }
})
