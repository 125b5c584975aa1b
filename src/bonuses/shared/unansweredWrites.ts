import { JsonUtils } from '@/core/async'
import { isArray, isNumber, isRecord, isString } from '@/core/guards'
import { localStorageManager } from '@/core/storage'

interface Write {
  /** What it is about. */
  subject: string
  id: string
  at: number
}

/** The server knows a write by its identifier for ten minutes; the next attempt may take one of them. */
const lifetime = 9 * 60_000

const isWrite = (value: unknown): value is Write =>
  isRecord(value) && isString(value['subject']) && isString(value['id']) && isNumber(value['at'])

/** Keeps the identifiers of writes that have no answer yet, over a restart of the application as well. */
export function createUnansweredWrites(storageKey: string) {
  function read(): Write[] {
    const stored = JsonUtils.parse(localStorageManager.getItem(storageKey) ?? '[]')
    return isArray(stored) ? stored.filter(isWrite).filter(({ at }) => Date.now() - at < lifetime) : []
  }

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
