/*
 * Stores a list of writes as JSON under one key and reads it anew for each call, so that instances
 * with the same key agree. Expiry is applied on reading, without a timer.
 */
import { writeLifetime } from '@/api/client'
import { JsonUtils } from '@/core/async'
import { isArray, isNumber, isRecord, isString } from '@/core/guards'
import { localStorageManager } from '@/core/storage'

interface Write {
  /** What it is about. */
  subject: string
  id: string
  at: number
}

const isWrite = (value: unknown): value is Write =>
  isRecord(value) && isString(value['subject']) && isString(value['id']) && isNumber(value['at'])

/** Keeps the identifiers of writes that have no answer yet, over a restart of the application as well. */
export function createUnansweredWrites(storageKey: string) {
  function read(): Write[] {
    const stored = JsonUtils.parse(localStorageManager.getItem(storageKey) ?? '[]')
    // Contents that are no array count as empty, and single broken entries are dropped without
    // losing the others.
    return isArray(stored) ? stored.filter(isWrite).filter(({ at }) => Date.now() - at < writeLifetime) : []
  }

  // Replaces what the subject had, so it has one entry at the most. Expired entries of other
  // subjects vanish with the same write, as `read` leaves them out.
  function change(subject: string, added: Write[]): void {
    const others = read().filter((write) => write.subject !== subject)
    localStorageManager.setItem(storageKey, JSON.stringify([...others, ...added]))
  }

  return {
    find: (subject: string) => read().find((write) => write.subject === subject)?.id,
    keep: (subject: string, id: string) => change(subject, [{ subject, id, at: Date.now() }]),
    forget: (subject: string) => change(subject, []),
    clear: () => localStorageManager.removeItem(storageKey),
  }
}
