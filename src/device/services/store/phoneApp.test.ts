import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { ApiIpBlockedError } from '@/api/client'
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { afterFirstScreen, useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { openFirebasePushNotificationSettings } from '@/device/push'
import { standInPhone, StandInWindow } from '@/device/testing/standInPhone'
import { receiveSiteConfig, type SiteConfigBlocks } from '@/core/app/testing/receiveSiteConfig'
import type { PhonePlugins, StartupConfig } from '@/device/plugins'
import { providePhoneNeighbours, usePhoneAppStore } from '.'
import { neighbours } from './neighbours'

const strangers = neighbours.value
beforeEach(resetEventsBus)
afterEach(() => providePhoneNeighbours(strangers))

interface Start {
  plugins?: PhonePlugins
  settings?: Partial<StartupConfig>
  blocks?: SiteConfigBlocks
}

async function start({ plugins = {}, settings = {}, blocks = {} }: Start = {}) {
  vi.stubGlobal('mainApp', undefined)
  standInPhone(plugins, settings)
  const calls = await receiveSiteConfig(blocks)
  const bus = useEventsBus()
  bus.initialize()
  const store = usePhoneAppStore()
  useRootStore().setAppMainContentLoaded()
  await afterFirstScreen()
  await vi.dynamicImportSettled()
  return { bus, calls, store }
}

it('lists the pages of the first start that apply, as things stand', async () => {
  const { store } = await start({
    blocks: {
      bonusWallet: { startBonusScreenEnabled: true },
      mobileAppCordova: { autoThemeEnabled: true, flowLoginEnabled: true },
      pushNotifications: { isStartOnboardingEnabled: true },
    },
  })
  const { START_SCREEN_BONUS, THEME_SELECT_PAGE, PUSH_NOTIFICATIONS_ONBOARDING, FLOW_LOGIN } = RouteName
  expect(store.onboardingRoutes).toEqual([START_SCREEN_BONUS, THEME_SELECT_PAGE, FLOW_LOGIN])
  const push = { isSupported: true, isAllowed: false, token: '', deviceUUID: '' }
  providePhoneNeighbours({ readPushState: () => push })
  useAuthStore().setLoggedIn(true)
  expect(store.onboardingRoutes).toEqual([START_SCREEN_BONUS, THEME_SELECT_PAGE, PUSH_NOTIFICATIONS_ONBOARDING])
  providePhoneNeighbours({ readPushState: () => ({ ...push, isAllowed: true }) })
  expect(store.onboardingRoutes).toEqual([START_SCREEN_BONUS, THEME_SELECT_PAGE])
})

it('brings the application up to date when it returns to the foreground', async () => {
  const { bus } = await start()
  vi.spyOn(console, 'info').mockImplementation(() => {})
  const recalculate = vi.spyOn(useThemeStore(), 'recalculateTheme').mockResolvedValue()
  const heard: unknown[] = []
  bus.on(AppBusEvent.WINDOW_VISIBILITY_CHANGED, ({ isVisible }) => heard.push(isVisible))
  bus.on(AppBusEvent.SYNC_STORE_STATE, (payload) => heard.push(payload))
  document.dispatchEvent(new Event('pause'))
  document.dispatchEvent(new Event('resume'))
  expect(heard).toEqual([false, true, { silent: true }])
  expect(recalculate).toHaveBeenCalledOnce()
})

it('serves the native side: a marker while somebody is logged in, and the bus', async () => {
  const { bus } = await start()
  const marker = () => document.body.lastElementChild?.className
  expect(marker()).toBeUndefined()
  useAuthStore().setLoggedIn(true)
  await nextTick()
  expect(marker()).toBe('native-app-logged-in')
  useAuthStore().setLoggedIn(false)
  await nextTick()
  expect(marker()).toBeUndefined()

  const opened = vi.fn()
  bus.on(AppBusEvent.OPEN_CHAT, opened)
  const { mainApp } = window as unknown as { mainApp: { dispatch(event: string, payload: object): void } }
  mainApp.dispatch('OPEN_CHAT', { betId: '7' })
  expect(opened).toHaveBeenCalledWith({ betId: '7' })
})

it.each([
  { wm: '71162788', cookies: [{ name: 'wm', value: '71162788' }] },
  { wm: '7116x', cookies: [] },
])('tells the server who has brought the customer: "$wm"', async ({ wm, cookies }) => {
  const { calls } = await start({ settings: { wm } })
  await new Promise((resolve) => setTimeout(resolve))
  const sent = calls.map(({ options }) => (options as { cookie?: { name: string } } | undefined)?.cookie)
  expect(sent.filter((cookie) => cookie?.name === 'wm')).toEqual(cookies)
})

it('opens the web site once when the server blocks this address', async () => {
  const open = vi.fn(() => new StandInWindow())
  const { bus } = await start({ plugins: { browser: { open } } })
  bus.emit(AppBusEvent.API_ERROR, { error: new Error('other') })
  expect(open).not.toHaveBeenCalled()
  bus.emit(AppBusEvent.API_ERROR, { error: new ApiIpBlockedError() })
  bus.emit(AppBusEvent.API_ERROR, { error: new ApiIpBlockedError() })
  expect(open.mock.calls).toEqual([['https://w.test', '_system']])
})

it('starts its other services when one fails', async () => {
  const error = vi.spyOn(logger, 'error').mockImplementation(() => {})
  useAuthStore().setLoggedIn(true)
  providePhoneNeighbours({
    updateBiometricApi: () => {
      throw new Error('no finger')
    },
  })
  const { bus } = await start()
  expect(error).toHaveBeenCalledOnce()
  const synced = vi.fn()
  bus.on(AppBusEvent.NATIVE_SYNC_APP_UPDATE_SETTINGS, synced)
  bus.emit(AppBusEvent.USER_LOGIN, {})
  expect(synced).toHaveBeenCalledOnce()
})

it('asks before it leads to the phone’s notification settings', async () => {
  const open = vi.fn(async () => {})
  await start({ plugins: { settings: { open } } })
  const question = { title: 'Pushes', message: 'Allow them', buttons: { accept: 'Go', cancel: 'No' } }
  for (const action of [DialogAction.MODAL_CLOSE, DialogAction.CONFIRM]) {
    const answered = openFirebasePushNotificationSettings(question)
    const { dialog } = useDialogsStore().currentDialog!
    expect(dialog).toMatchObject({
      title: 'Pushes',
      confirmMessage: 'Allow them',
      buttons: [{ label: 'Go' }, { label: 'No' }],
    })
    useDialogsStore().callAction(dialog.id, action)
    await answered
  }
  expect(open).toHaveBeenCalledOnce()
})

it('leaves no way around a mandatory update, nor does the end of a session', async () => {
  useAuthStore().setLoggedIn(true)
  const files = { choose: async () => null, read: async () => new Blob(), download: async () => 'file:///x.apk' }
  const install = vi.fn(async () => {})
  await start({
    plugins: { packageInstaller: { install }, files, appVersion: { version: '6.69.3' } },
    settings: { apkUpdate: { isEnabled: true } },
    blocks: {
      mobileAppCordova: {
        mobileAppUpdateConfigGeneric: {
          apkStorageUrl: 'https://files.test',
          apkName: 'zarn.apk',
          appVersion: '7',
          isUpdateAvailable: true,
          isApkUpdateMandatory: true,
        },
      },
    },
  })
  useAuthStore().setLoggedIn(false)
  const { dialog } = useDialogsStore().currentDialog!
  expect(dialog).toMatchObject({ isCloseAllowed: false, isOverlayCloseAllowed: false })
  expect(dialog.buttons.map(({ action }) => action)).toEqual([DialogAction.CONFIRM])
  useDialogsStore().callAction(dialog.id, DialogAction.CONFIRM)
  await vi.waitFor(() => expect(install).toHaveBeenCalledOnce())
})
