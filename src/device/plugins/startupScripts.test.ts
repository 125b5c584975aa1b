/*
 * Checks the configuration that the start-up leaves on the window and the notice that
 * `detectVersion` puts in place of the page on old phones. The plug-ins, the language and the user
 * agent have to be set before the script runs, and a fake clock then carries it to the moment of
 * the notice. Some tests read scripts and the build settings from disk by relative paths, so they
 * need the project's root as working directory.
 */
import { readFileSync } from 'node:fs'
import { ScriptTarget, transpileModule } from 'typescript'
import { expect, it, vi } from 'vitest'
import { getBackupConfig, getNativeAppConfig, setBackupEnabled, updateAppOrigin } from '.'
import { runStartupScript, standInPhone } from '@/device/testing/standInPhone'

it('publishes one live configuration', () => {
  vi.stubGlobal('NativeApp', undefined)
  expect(getNativeAppConfig).toThrow('scripts/config.js')
  standInPhone()
  // Taken before the changes and never fetched again, so what it shows below proves that all
  // holders share one object.
  const held = getNativeAppConfig()
  updateAppOrigin('https://b.test')
  setBackupEnabled(true)
  expect(held).toMatchObject({ appOrigin: 'https://b.test', backup: { isEnabled: true }, apkVersion: '0' })
  // The version is worked out at each read: "0" before the phone tells it, the real one
  // afterwards, through the same object.
  window.phonePlugins!.appVersion = { version: '6.69.3' }
  expect(held.apkVersion).toBe('6.69.3')

  // With no backup entry the defaults apply. Switching it on must then create an entry from them,
  // or the switch would be lost.
  delete held.backup
  expect(getBackupConfig()).toMatchObject({ isEnabled: false, domainBackupSchemes: 'd' })
  setBackupEnabled(true)
  expect(getBackupConfig()).toMatchObject({ isEnabled: true, domainBackupSchemes: 'd' })
})

it('names no account of a provider until a packager does', () => {
  expect(standInPhone()).toMatchObject({
    appsFlyer: { developerKey: '' },
    liveChatAccessToken: '',
    analytics: { counterScriptUrl: '', tagManagerScriptUrl: '' },
  })
})

it.each(['config', 'detectVersion'])('writes %s in the language of the web views that the notice is for', (name) => {
  const source = readFileSync(`www/scripts/${name}.js`, 'utf8')
  // Equal output for both targets means that nothing had to be rewritten for ES2015, so the script
  // holds no newer syntax. Both sides pass through the same printer, which keeps formatting out of
  // the comparison.
  const written = (target: ScriptTarget) => transpileModule(source, { compilerOptions: { target } }).outputText
  expect(written(ScriptTarget.ESNext)).toBe(written(ScriptTarget.ES2015))
})

// Versions below 7 get the notice. "10" guards against comparing as text, where it would come
// before "7". An unknown version gets none, and languages other than Russian fall back to English.
it.each([
  { version: '6.0.1', language: 'ru-RU', title: 'Обновите ваше устройство' },
  { version: '5.1', language: 'uk-UA', title: 'Update your device' },
  { version: '6.0', language: '', title: 'Update your device' },
  { version: '7.0', language: 'ru', title: undefined },
  { version: '10', language: 'ru', title: undefined },
  { version: undefined, language: 'ru', title: undefined },
])('on Android $version in "$language" the notice is: $title', ({ version, language, title }) => {
  vi.useFakeTimers()
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(language)
  const hide = vi.fn()
  standInPhone({ ...(version ? { device: { version } } : {}), splashScreen: { hide } })
  document.body.innerHTML = '<div id="app">Application</div>'
  runStartupScript('detectVersion')
  // One millisecond short of the 5 seconds, the application must still be there.
  vi.advanceTimersByTime(4_999)
  expect(document.getElementById('app')).not.toBeNull()
  vi.advanceTimersByTime(1)
  expect(document.querySelector('h1')?.textContent).toBe(title)
  expect(document.getElementById('app') === null).toBe(title !== undefined)
  expect(hide).toHaveBeenCalledTimes(title ? 1 : 0)
})

it('shows the notice in every web view that is older than the target of the build', () => {
  vi.useFakeTimers()
  const target = Number(/target: 'chrome(\d+)'/.exec(readFileSync('vite.config.ts', 'utf8'))?.[1])
  // Android 11 is new enough by itself, so only the Chrome number can bring up the notice.
  standInPhone({ device: { version: '11' } })
  const isNoticeShownIn = (chrome: number) => {
    const agent = `Mozilla/5.0 (Linux; Android 11; wv) Version/4.0 Chrome/${chrome}.0.4577.62 Mobile Safari/537.36`
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
    // Removes the heading of the former run, which would otherwise count for this one.
    document.body.innerHTML = ''
    runStartupScript('detectVersion')
    vi.runAllTimers()
    return document.querySelector('h1') !== null
  }
  expect(isNoticeShownIn(target - 1)).toBe(true)
  expect(isNoticeShownIn(target)).toBe(false)
})

it('leads from the notice to the phone’s settings and to the web site, as far as the phone can', () => {
  vi.useFakeTimers()
  const opened: string[] = []
  standInPhone({ device: { version: '6.0' } })
  runStartupScript('detectVersion')
  vi.runAllTimers()
  const tap = () => document.querySelectorAll('button').forEach((button) => button.click())
  tap()
  // Added once the notice is up: its buttons must look for the plug-ins at each tap. The first
  // tap, without them, leaves nothing in `opened`.
  Object.assign(window.phonePlugins!, {
    settings: { open: (page: string) => opened.push(page) },
    browser: { open: (url: string, target: string) => opened.push(`${target} ${url}`) },
  })
  tap()
  expect(opened).toEqual(['main', '_system https://w.test'])
})
