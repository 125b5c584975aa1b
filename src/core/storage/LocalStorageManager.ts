import { toError } from '@/core/errors'
import { MemoryStorage, type KeyValueStorage } from './MemoryStorage'

export interface StorageSetup {
  /** The device's storage; it may be there and yet not work. */
  device: KeyValueStorage | undefined
  isDeviceUsable: boolean
  logError: (text: string, extra?: unknown) => void
}

/** The application's wrapper of `localStorage`. Writing never throws. */
export class LocalStorageManager {
  readonly storage: KeyValueStorage
  private readonly device: KeyValueStorage | undefined
  private readonly logError: StorageSetup['logError']
  private triedToOverwrite = false

  constructor({ device, isDeviceUsable, logError }: StorageSetup) {
    this.storage = device && isDeviceUsable ? device : new MemoryStorage()
    this.device = device
    this.logError = logError
  }

  get length(): number {
    return this.storage.length
  }

  getItem(key: string): string | null {
    return this.storage.getItem(key)
  }

  removeItem(key: string): void {
    this.storage.removeItem(key)
  }

  /** A full storage gives up its largest value, once in a run; after that, values that find no room are lost. */
  setItem(key: string, value: string): void {
    try {
      this.storage.setItem(key, value)
    } catch (failure) {
      if (this.isExedLocalStorageQuotaError(failure) && !this.triedToOverwrite) {
        this.triedToOverwrite = true
        this.removeItem(this.getLocalStorageLargestKey())
        this.setItem(key, value)
        return
      }
      // Stored values stay out of the log: among them are the customer's.
      this.logError('localStorageManager: unable to save the value', { [key]: value.length, error: toError(failure) })
    }
  }

  /**
   * Removes everything but the given keys. When the run works in memory because the device's storage was full at the
   * start, that one is emptied as well: nothing else would ever make room in it.
   */
  clear(keep: readonly string[] = []): void {
    clearExcept(this.storage, keep)
    if (!this.device || this.device === this.storage) return
    try {
      clearExcept(this.device, keep)
    } catch {
      // It is switched off, not full.
    }
  }

  isExedLocalStorageQuotaError(error: unknown): boolean {
    return (
      error instanceof DOMException &&
      (error.code === 22 ||
        error.code === 1014 ||
        error.name === 'QuotaExceededError' ||
        error.name === 'NS_ERROR_DOM_QUOTA_REACHED')
    )
  }

  getLocalStorageLargestKey(): string {
    let largestKey = ''
    let largestLength = 0
    for (let index = 0; index < this.storage.length; index++) {
      const key = this.storage.key(index) ?? ''
      const { length } = this.storage.getItem(key) ?? ''
      if (length > largestLength) {
        largestKey = key
        largestLength = length
      }
    }
    this.logError(`localStorageManager: largestKey=${largestKey}, length=${largestLength}`)
    return largestKey
  }
}

function clearExcept(storage: KeyValueStorage, keep: readonly string[]): void {
  const kept = keep.map((key) => [key, storage.getItem(key)] as const)
  storage.clear()
  for (const [key, value] of kept) if (value !== null) storage.setItem(key, value)
}
