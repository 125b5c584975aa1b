import { ApiConnectionError } from '@/api/client'
import { Timer } from '@/core/async'
import { getBootstrapTranslations, hasBootstrapTranslation } from '@/core/errors'
import { logger } from '@/core/logging'
import { shallowRef, type ShallowRef } from 'vue'
import { isPrimaryTranslationKey } from './keys'

const placeholder = '_____'
const lazyBatchDelay = 40

/** Asks the server for translations. A key that it does not know is left out or has no value. */
export type RequestTranslations = (
  keys: readonly string[],
  silent: boolean,
) => Promise<readonly { key: string; value: string | null }[]>

/**
 * One reactive translation for each key, for as long as the application runs: whoever has read it once sees every later
 * change.
 * A key that is not among those of the start-up is asked for when it is first read, together with all others of the
 * same moment.
 */
export class TextCells {
  private readonly cells = new Map<string, ShallowRef<string>>()
  /** In the order of their first use; a key leaves when an answer has come, whether or not it holds the key. */
  private readonly pendingKeys = new Set<string>()
  private batchTimer = 0

  constructor(private readonly requestTranslations: RequestTranslations) {}

  getCell(key: string): ShallowRef<string> {
    const known = this.cells.get(key)
    if (known) return known
    const builtIn = hasBootstrapTranslation(key) ? getBootstrapTranslations()[key] : ''
    const cell = shallowRef(builtIn || placeholder)
    this.cells.set(key, cell)
    if (!isPrimaryTranslationKey(key)) this.queueLazyKey(key)
    return cell
  }

  /** Gives the keys that the server knows. */
  async loadTranslations(keys: readonly string[], silent: boolean): Promise<ReadonlySet<string>> {
    const known = new Set<string>()
    for (const { key, value } of await this.requestTranslations(keys, silent)) {
      if (value === null) continue
      known.add(key)
      const cell = this.cells.get(key)
      if (cell) cell.value = value
      else this.cells.set(key, shallowRef(value))
    }
    return known
  }

  /** The language is another one: with the next refresh, whatever was read so far comes in it. */
  askAgain(): void {
    for (const key of this.cells.keys()) if (!isPrimaryTranslationKey(key)) this.pendingKeys.add(key)
  }

  /** Asks again for keys whose request has failed. Those that still wait for their batch go with it. */
  async retryFailedKeys(): Promise<void> {
    if (this.pendingKeys.size > 0 && !this.batchTimer) await this.loadPendingKeys()
  }

  stop(): void {
    Timer.clearTimeout(this.batchTimer)
    this.batchTimer = 0
  }

  private queueLazyKey(key: string): void {
    this.pendingKeys.add(key)
    this.stop()
    this.batchTimer = Timer.setTimeout(() => {
      this.batchTimer = 0
      // They are asked for again with the next new key and the next refresh.
      this.loadPendingKeys().catch((error: unknown) => {
        // Without a connection the operators would not get the line either.
        const level = error instanceof ApiConnectionError ? 'debug' : 'error'
        logger[level]('[I18n] Texts could not be loaded', error)
      })
    }, lazyBatchDelay)
  }

  private async loadPendingKeys(): Promise<void> {
    const keys = [...this.pendingKeys]
    let known: ReadonlySet<string> = new Set()
    try {
      known = await this.loadTranslations(keys, true)
      for (const key of keys) this.pendingKeys.delete(key)
    } finally {
      // Also after a failure: the words that tell of it may be among them.
      const unknown = keys.filter((key) => !known.has(key))
      if (unknown.length > 0) await this.fillNewTexts(unknown)
    }
  }

  private async fillNewTexts(keys: readonly string[]): Promise<void> {
    const { getNewText } = await import('./newTexts')
    for (const key of keys) {
      const cell = this.cells.get(key)
      if (cell) cell.value = getNewText(key) ?? cell.value
    }
  }
}
