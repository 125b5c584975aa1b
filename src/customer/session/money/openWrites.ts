import { JsonUtils } from '@/core/async'
import { isArray, isNumber, isRecord, isString } from '@/core/guards'
import { localStorageManager } from '@/core/storage'

/** A write that moves money or points, of which nobody knows yet whether it was carried out. */
export interface OpenWrite {
  readonly customer: string
  /** What it is about, as the customer would tell it from others: the system and the amount, never a card or a code. */
  readonly subject: string
  /** The server knows its repeat by it. */
  readonly id: string
  readonly at: number
}

const storageKey = 'open-writes'
/** After that the customer means another one, and the list must not grow for ever. */
const keptFor = 60 * 60_000

const isOpenWrite = (value: unknown): value is OpenWrite =>
  isRecord(value) &&
  isNumber(value['at']) &&
  [value['customer'], value['subject'], value['id']].every((text) => isString(text))

function read(): OpenWrite[] {
  const stored = JsonUtils.parse(localStorageManager.getItem(storageKey) ?? '[]')
  return isArray(stored) ? stored.filter(isOpenWrite).filter(({ at }) => Date.now() - at < keptFor) : []
}

const isSame = (a: OpenWrite, b: Pick<OpenWrite, 'customer' | 'subject'>) =>
  a.customer === b.customer && a.subject === b.subject

export const findOpenWrite = (customer: string, subject: string): OpenWrite | undefined =>
  read().find((write) => isSame(write, { customer, subject }))

export function keepOpenWrite(write: OpenWrite): void {
  const others = read().filter((other) => !isSame(other, write))
  localStorageManager.setItem(storageKey, JSON.stringify([...others, write]))
}

export function forgetOpenWrite({ id }: Pick<OpenWrite, 'id'>): void {
  const others = read().filter((write) => write.id !== id)
  if (others.length > 0) localStorageManager.setItem(storageKey, JSON.stringify(others))
  else localStorageManager.removeItem(storageKey)
}
