/*
 * Each test fills the storage if it needs to, starts the application with `start` and compares the
 * store with `bars`, the colours that the fake phone plugins were last given. The server is a stub
 * whose settings make LIGHT the default theme, and the phone reports a dark setting unless a test
 * changes that. Calling `start` again within a test plays a later launch with the same storage.
 */
import type { Theme } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { resetEventsBus } from '@/core/bus'
import { provideAnalytics } from '@/core/app/composables/analytics'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { restartApp } from '@/core/app/testing/endApp'
import type { PhonePlugins } from '@/device/plugins'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useThemeStore } from '.'

/** What the customer sees around the page. */
let bars: { darkText?: boolean; colour?: string; darkButtons?: boolean }
const light = { darkText: true, colour: '#FFFFFF', darkButtons: true }
const dark = { darkText: false, colour: '#22262A', darkButtons: false }

const isPhoneDark = vi.fn<() => Promise<boolean>>()
const push = vi.fn()
const clickMap = vi.fn()
let lostCookie: string | undefined
let server: ReturnType<typeof createServer>

function createServer() {
  return stubOperations({
    setCoookie: async ({ cookie }: { cookie: { name: string } }) => {
      // `lostCookie` is read at each request, so a test can let the start succeed and make a later
      // save fail.
      if (cookie.name === lostCookie) throw new Error('offline')
      return { cookies: [] }
    },
    getSiteConfigSettings: () => ({ settings: { themes: [{ id: 'DARK' }, { id: 'LIGHT', isDefault: true }] } }),
  })
}

beforeEach(() => {
  resetEventsBus()
  bars = {}
  lostCookie = undefined
  for (const mock of [push, clickMap]) mock.mockReset()
  isPhoneDark.mockReset().mockResolvedValue(true)
  provideAnalytics({ push, clickMap })
  server = createServer()
  const phonePlugins: PhonePlugins = {
    theme: { isDark: isPhoneDark },
    statusBar: { setDarkContent: (darkText) => Object.assign(bars, { darkText }) },
    navigationBar: { setColour: (colour, darkButtons) => Object.assign(bars, { colour, darkButtons }) },
  }
  vi.stubGlobal('phonePlugins', phonePlugins)
})
afterEach(resetEventsBus)

async function start() {
  restartApp()
  // Cleared after the restart, so that a colour found below comes from the new store.
  bars = {}
  // Comes before the store is created, since the rows that fall back to LIGHT need the default
  // from these settings.
  await useSiteConfigStore().updateSiteConfigSettings()
  const store = useThemeStore()
  // The store starts `initTheme` without anybody waiting for it. The navigation bar is coloured
  // after the theme and the request header are set, so its colour shows that both are in place.
  await vi.waitFor(() => expect(bars.colour).toBeDefined())
  return store
}

// `MIDNIGHT` is no theme the screens can draw, so the default LIGHT applies. With `isAutoTheme`
// the stored LIGHT gives way to the phone's dark setting.
it.each<{ stored: Record<string, string>; theme: Theme; isAuto?: boolean }>([
  { stored: {}, theme: 'LIGHT' },
  { stored: { theme: 'dark' }, theme: 'DARK' },
  { stored: { theme: 'MIDNIGHT' }, theme: 'LIGHT' },
  { stored: { theme: 'LIGHT', isAutoTheme: 'true' }, theme: 'DARK', isAuto: true },
  { stored: { theme: 'DARK', isAutoTheme: 'false' }, theme: 'DARK' },
])('starts in the $theme theme with $stored in the storage', async ({ stored, theme, isAuto = false }) => {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value)
  const store = await start()
  expect(store).toMatchObject({ theme, isAuto, isDark: theme === 'DARK', isLight: theme === 'LIGHT' })
  expect(bars).toEqual(theme === 'LIGHT' ? light : dark)
  expect(server.headers).toEqual({ graphql: { 'X-APP-THEME': theme }, rest: { 'X-APP-THEME': theme } })
})

it('reports the first theme of an installation, once', async () => {
  await start()
  // Needs no further wait: the report is pushed in the same run of code that colours the bars.
  expect(push.mock.calls).toEqual([['zABTestNewUsers', { ab_test_light_mode: { light: { visit: 'light' } } }]])
  await useThemeStore().changeTheme('DARK')
  const next = await start()
  // The second start finds a stored theme and a stored first theme. It reports nothing, and
  // `firstTheme` stays LIGHT although DARK is now in use.
  expect(push).toHaveBeenCalledOnce()
  expect(next).toMatchObject({ theme: 'DARK', firstTheme: 'LIGHT' })
})

it('follows the phone until the customer chooses', async () => {
  const store = await start()
  await store.changeTheme('AUTO')
  expect(store).toMatchObject({ isAuto: true, theme: 'DARK' })
  expect(bars).toEqual(dark)

  isPhoneDark.mockResolvedValue(false)
  // The phone's answer is kept after the first question, so its change goes unnoticed until
  // `recalculateTheme` forgets it and asks again.
  await store.changeTheme('AUTO')
  expect(store.theme).toBe('DARK')
  await store.recalculateTheme()
  expect(store).toMatchObject({ isAuto: true, theme: 'LIGHT' })
  expect(bars).toEqual(light)

  // Not awaited: the theme, the bars and the automatic mode change before the first pause in
  // `changeTheme`.
  store.toggleTheme()
  expect(store).toMatchObject({ isAuto: false, theme: 'DARK' })
  expect(bars).toEqual(dark)
  expect(clickMap.mock.calls).toEqual([[{ changeMode: 'dark-light' }]])
  expect(localStorage.getItem('isAutoTheme')).toBe('false')
  expect(localStorage.getItem('theme')).toBe('DARK')
})

it('colours the bars also when the server cannot be told', async () => {
  const store = await start()
  lostCookie = 'theme'
  // Storing the theme is the last step, so its failure reaches the caller when the theme and both
  // bars have already changed.
  await expect(store.changeTheme('DARK')).rejects.toThrow('offline')
  expect(store.theme).toBe('DARK')
  expect(bars).toEqual(dark)
})

it('keeps the status bar readable over a dark picture', async () => {
  const store = await start()
  store.setCustomStatusbarColor(true)
  // The dark picture affects the status bar's text alone; the navigation bar keeps its light
  // colours.
  expect(bars).toEqual({ ...light, darkText: false })
  store.setCustomStatusbarColor()
  expect(bars).toEqual(light)
})
