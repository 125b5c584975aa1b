// For tests: a phone with just the plug-ins that a case needs, under the configuration that ships.
import type {
  BrowserWindow,
  BrowserWindowEvent,
  BrowserWindowHandler,
  PhonePlugins,
  StartupConfig,
} from '@/device/plugins'
import { readFileSync } from 'node:fs'
import { runInThisContext } from 'node:vm'
import { vi } from 'vitest'

export const appOrigin = 'https://a.test'
const webIntent = 'https://w.test'

/** A start-up script of the shell page, run as the page runs it. */
export function runStartupScript(name: string): void {
  runInThisContext(readFileSync(`www/scripts/${name}.js`, 'utf8'), { filename: `${name}.js` })
}

export function standInPhone(plugins: PhonePlugins = {}, changes: Partial<StartupConfig> = {}): StartupConfig {
  vi.stubGlobal('phonePlugins', plugins)
  vi.stubGlobal('NativeApp', undefined)
  runStartupScript('config')
  const { config } = window.NativeApp!
  const { deepLinks } = config
  return Object.assign(config, {
    appOrigin,
    appDefaultOrigin: appOrigin,
    deepLinks: { ...deepLinks, intents: { ...deepLinks.intents, webIntent } },
    ...changes,
  })
}

/** A key store that lives as long as the test. */
export function memoryKeyStore(entries: Record<string, string> = {}) {
  const held = new Map(Object.entries(entries))
  return {
    held,
    get: async (key: string) => held.get(key) ?? null,
    set: async (key: string, value: string) => void held.set(key, value),
    remove: async (key: string) => void held.delete(key),
  }
}

/** A window of the in-app browser whose pages the test loads. */
export class StandInWindow implements BrowserWindow {
  readonly scripts: string[] = []
  isClosed = false
  private readonly handlers = new Map<BrowserWindowEvent, Set<BrowserWindowHandler>>()

  on(event: BrowserWindowEvent, handler: BrowserWindowHandler): void {
    this.handlers.set(event, (this.handlers.get(event) ?? new Set()).add(handler))
  }

  off(event: BrowserWindowEvent, handler: BrowserWindowHandler): void {
    this.handlers.get(event)?.delete(handler)
  }

  async runScript(code: string): Promise<void> {
    this.scripts.push(code)
  }

  close(): void {
    this.isClosed = true
    this.emit('exit')
  }

  emit(event: BrowserWindowEvent, url = ''): void {
    for (const handler of this.handlers.get(event) ?? []) handler({ url })
  }
}
