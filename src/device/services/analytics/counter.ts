import { EnvKey, getEnv } from '@/core/env'
import { getNativeAppConfig } from '@/device/plugins'
import { loadScript } from './loadScript'

export type AnalyticsParameters = Record<string, unknown>

export interface CounterConfig {
  id: number
  [setting: string]: unknown
}

export interface CounterOptions {
  /** Replay what was reported before the counter came. */
  collectQueues: boolean
}

interface Counter {
  reachGoal(goal: string, parameters?: AnalyticsParameters): void
}

declare global {
  interface Window {
    /** What the counter's script leaves in the page. */
    Ya?: { Metrika2?: new (config: CounterConfig) => Counter }
  }
}

const queueLimit = 200

export function createMetrika() {
  let counter: Counter | undefined
  let queue: [goal: string, parameters: AnalyticsParameters | undefined][] = []
  let defaults: CounterOptions = { collectQueues: true }
  let loading: Promise<void> | undefined
  /** Counts the orders to come and go: one that was overtaken while the script loaded has no effect. */
  let lastOrder = 0

  return {
    setDefaultOptions(options: Partial<CounterOptions>): void {
      defaults = { ...defaults, ...options }
    },

    async register(config: CounterConfig, options: Partial<CounterOptions> = {}): Promise<void> {
      const { counterScriptUrl } = getNativeAppConfig().analytics
      if (!counterScriptUrl) return
      const order = ++lastOrder
      loading ??= loadScript(counterScriptUrl).catch((error: unknown) => {
        loading = undefined
        throw error
      })
      await loading
      if (order !== lastOrder) return

      const MetrikaCounter = window.Ya?.Metrika2
      if (!MetrikaCounter) throw new Error('The counter’s script has left no counter.')
      // Pages are told by the fragment of the URL, and some hold a token that resets a password.
      const registered = new MetrikaCounter({ ...config, trackHash: false })
      counter = registered
      const queued = queue
      queue = []
      if ({ ...defaults, ...options }.collectQueues) {
        queued.forEach(([goal, parameters]) => registered.reachGoal(goal, parameters))
      }
    },

    unregister(): void {
      lastOrder++
      counter = undefined
    },

    triggerEvent(goal: string, parameters?: AnalyticsParameters): void {
      if (['dev', 'local'].includes(getEnv(EnvKey.ENV))) {
        console.info('[Analytics]', goal, parameters)
      } else if (counter) {
        counter.reachGoal(goal, parameters)
      } else if (getNativeAppConfig().analytics.counterScriptUrl) {
        queue.push([goal, parameters])
        if (queue.length > queueLimit) queue.shift()
      }
    },
  }
}

const metrika = createMetrika()

/** The web-analytics counter. A build without the URL of its script reports nothing. */
export function useYandexMetrika(): ReturnType<typeof createMetrika> {
  return metrika
}
