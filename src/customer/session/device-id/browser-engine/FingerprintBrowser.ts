import { JsonUtils, promiseTimeout } from '@/core/async'
import { isArray, isBoolean, isNumber, isObject, isRecord, isString, isUndefined, isValidObject } from '@/core/guards'
import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { createDefaultComponents } from './defaultComponents'
import {
  FingerprintComponentValue,
  type ComponentResult,
  type FingerprintComponentClass,
  type FingerprintComponentKey,
} from './FingerprintComponent'
import { IdleTaskQueue } from './IdleTaskQueue'

interface RunOptions {
  components: Iterable<FingerprintComponentClass>
  componentExecutingTimeoutMs: number
  runInIdleTimeQueue: boolean
  debug: boolean
}

export interface FingerprintBrowserConfig
  extends
    Partial<Pick<RunOptions, 'components' | 'runInIdleTimeQueue'>>,
    Pick<RunOptions, 'componentExecutingTimeoutMs' | 'debug'> {
  hasher: (components: string) => string
  /** Checks of the device; one "NotApplicable" among their answers stops the engine. */
  doNotAllowComponentsList?: readonly (() => FingerprintComponentValue)[]
  /** For how many minutes a stored id is used again. */
  visitorIdTtl: number
}

const storageKey = 'fbrVisitorId'

const configGuards = {
  hasher: (value: unknown) => typeof value === 'function',
  doNotAllowComponentsList: [isUndefined, isArray],
  components: [isUndefined, isObject],
  componentExecutingTimeoutMs: isNumber,
  debug: isBoolean,
  runInIdleTimeQueue: [isUndefined, isBoolean],
  visitorIdTtl: isNumber,
}

function trace({ debug }: { debug: boolean }, line: string, ...more: unknown[]): void {
  if (debug) console.info(`[FPB] ${line}`, ...more)
}

/** "00:01.250" */
const formatDuration = (ms: number) => new Date(ms).toISOString().slice(14, 23)

/**
 * Makes a visitor id of the web view's properties, for devices that have no id of their own. Nothing calls it so far:
 * every phone has one, and `identity.store` sends that.
 */
export class FingerprintBrowser {
  private config: FingerprintBrowserConfig | undefined

  init(config: FingerprintBrowserConfig): void {
    this.config = config
  }

  async generateFingerprint(): Promise<string | null> {
    const config = this.readConfig()
    if (!config) return null
    const start = Date.now()
    trace(config, 'has started executing components.')
    if (this.hasNotApplicableComponents(config.doNotAllowComponentsList ?? [])) {
      trace(config, "doesn't apply to your device.")
      return null
    }

    const { components = createDefaultComponents(), runInIdleTimeQueue = true } = config
    const results = await this.computeComponents({ ...config, components, runInIdleTimeQueue })
    trace(config, `components executing took ${formatDuration(Date.now() - start)}.`)
    const visitorId = config.hasher([...results].map(([key, { value }]) => `${key}:${value}`).join(':'))
    trace(config, `computing result is ${visitorId}.`)
    localStorageManager.setItem(storageKey, JsonUtils.stringify({ visitorId, timestamp: Date.now() }) ?? '{}')
    return visitorId
  }

  getFingerprintFromStorage(): string | null {
    const config = this.readConfig()
    if (!config) return null
    const stored = JsonUtils.parse(localStorageManager.getItem(storageKey) ?? '{}')
    const { visitorId, timestamp } = isRecord(stored) ? stored : {}
    if (!isString(visitorId) || !isNumber(timestamp)) return null
    if (config.visitorIdTtl > 0 && (Date.now() - timestamp) / 60_000 < config.visitorIdTtl) return visitorId
    localStorageManager.removeItem(storageKey)
    return null
  }

  /** The results stand in the order of their arrival. */
  async computeComponents(options: RunOptions): Promise<Map<FingerprintComponentKey, ComponentResult>> {
    const results = new Map<FingerprintComponentKey, ComponentResult>()
    const waits = Array.from(options.components, async (Component) => {
      const result = await new Promise<ComponentResult>((resolve) => {
        const start = () => resolve(runComponent(Component, options))
        if (options.runInIdleTimeQueue) IdleTaskQueue.getInstance().enqueueTask(start, undefined)
        else start()
      })
      results.set(result.key, result)
    })
    await Promise.all(waits)
    return results
  }

  hasNotApplicableComponents(checks: readonly (() => FingerprintComponentValue)[]): boolean {
    return checks.some((check) => check() === FingerprintComponentValue.NotApplicable)
  }

  private readConfig(): FingerprintBrowserConfig | undefined {
    if (isValidObject(this.config, configGuards, { silent: true })) return this.config
    logger.error(`FingerprintBrowser config is invalid: config=${JsonUtils.stringify(this.config)}`)
    return undefined
  }
}

/** A component that fails or hangs gives a marker, and the id is made of the others. */
async function runComponent(Component: FingerprintComponentClass, options: RunOptions): Promise<ComponentResult> {
  const component = new Component()
  const timeout = options.componentExecutingTimeoutMs
  let isLate = false
  try {
    return await promiseTimeout({ promise: component.getComponentResult(), timeout, onTimeout: () => (isLate = true) })
  } catch (error) {
    if (isLate) trace(options, `${timeout}ms timeout exceeded at component: ${component.key}.`)
    else trace(options, `error occurred at component: ${component.key}.`, error)
    return component.result(isLate ? FingerprintComponentValue.Timeout : FingerprintComponentValue.Error)
  }
}
