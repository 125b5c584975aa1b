import { expect, it, vi } from 'vitest'
import type { PhonePlugins } from '@/device/plugins'
import { memoryKeyStore, standInPhone } from '@/device/testing/standInPhone'

/** As after a new start of the application: nothing is remembered but what the phone keeps. */
async function restart(plugins: PhonePlugins) {
  vi.resetModules()
  standInPhone(plugins)
  const { logger } = await import('@/core/logging')
  const lines: unknown[] = []
  for (const level of ['info', 'warn', 'error'] as const) {
    vi.spyOn(logger, level).mockImplementation((...line) => void lines.push(line))
  }
  const log = vi.spyOn(logger, 'sendLog').mockImplementation((...line) => void lines.push(line))
  return { ...(await import('.')), log, logged: () => JSON.stringify(lines) }
}

const texts = { title: 'Login', subtitle: 'Press', cancelButtonTitle: 'Cancel' }
const customer = { login: 'x@y.z', password: 'Pass-1234' }

it('keeps the login over a restart, in the key store alone', async () => {
  const keyStore = memoryKeyStore()
  const first = await restart({ keyStore })
  expect(await first.getAuthData()).toEqual({ login: '', password: '' })
  first.setAuthData(customer)
  expect(await first.getAuthData()).toEqual(customer)
  await first.updateAuthPassword('New-1234')

  const second = await restart({ keyStore, uniqueDeviceId: Promise.resolve('device-7') })
  const full = await second.getFullAuthData()
  expect(full).toMatchObject({ login: 'x@y.z', password: 'New-1234', cordovaDeviceUUID: 'device-7' })
  expect(full.appGUID).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/)
  expect(JSON.stringify(Object.entries(localStorage))).not.toContain('1234')
  expect(second.logged()).not.toMatch(/device-7|x@y/)

  second.removeAuthData()
  await second.updateAuthPassword('Late-1234')
  const third = await restart({ keyStore })
  expect(await third.getAuthData()).toEqual({ login: '', password: '' })
  expect((await third.getFullAuthData()).appGUID).toBe(full.appGUID)
})

it('reads what was written before, however slow the write is', async () => {
  const keyStore = memoryKeyStore({ biometricAuthToken: 'old' })
  const slowRemove = async (key: string) => {
    await new Promise((resolve) => setTimeout(resolve, 5))
    await keyStore.remove(key)
  }
  const { clearBiometricAuthToken, getBaseBiometricAuthData } = await restart({
    keyStore: { ...keyStore, remove: slowRemove },
  })
  void clearBiometricAuthToken()
  expect(await getBaseBiometricAuthData()).toBeUndefined()
})

it('removes no login that was saved while the one of the customer before was read', async () => {
  const keyStore = memoryKeyStore({ authData: JSON.stringify(customer) })
  const { getAuthData, removeAuthDataOfOthers, setAuthData } = await restart({ keyStore })
  const next = { login: 'next', password: 'Pass-5678' }
  const removing = removeAuthDataOfOthers(next.login)
  setAuthData(next)
  await removing
  expect(await getAuthData()).toEqual(next)
})

it('gives an empty login when the key store fails or holds no login, and tries again', async () => {
  const get = vi.fn<() => Promise<string>>()
  get.mockRejectedValueOnce({ code: 3, message: 'busy' }).mockResolvedValueOnce('Pass-1234 is no JSON')
  get.mockResolvedValue(JSON.stringify(customer))
  const { getAuthData, logged } = await restart({ keyStore: { ...memoryKeyStore(), get } })
  expect(await getAuthData()).toEqual({ login: '', password: '' })
  expect(await getAuthData()).toEqual({ login: '', password: '' })
  expect(await getAuthData()).toEqual(customer)
  expect(logged()).not.toContain('Pass-1234')
})

it('does not wait for ever for a key store that hangs', async () => {
  const hanging = { ...memoryKeyStore(), get: () => new Promise<null>(() => {}) }
  const phone = await restart({ keyStore: hanging, uniqueDeviceId: new Promise(() => {}) })
  vi.useFakeTimers()
  const answers = Promise.all([phone.isFirstAppLaunch(), phone.getAuthData(), phone.getUniqueDeviceID()])
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await answers).toEqual([false, { login: '', password: '' }, ''])
})

it('counts one first launch', async () => {
  const keyStore = memoryKeyStore()
  const first = await restart({ keyStore })
  expect([await first.isFirstAppLaunch(), await first.isFirstAppLaunch()]).toEqual([true, true])
  expect(await (await restart({ keyStore })).isFirstAppLaunch()).toBe(false)
  const failing = { ...memoryKeyStore(), set: () => Promise.reject(new Error('full')) }
  expect(await (await restart({ keyStore: failing })).isFirstAppLaunch()).toBe(false)
  expect(await (await restart({})).isFirstAppLaunch()).toBe(false)
})

it('gives no device id when the phone fails to tell it', async () => {
  const { getUniqueDeviceID } = await restart({
    get uniqueDeviceId() {
      return Promise.reject(new Error('refused'))
    },
  })
  expect(await getUniqueDeviceID()).toBe('')
  expect(await (await restart({})).getUniqueDeviceID()).toBe('')
})

function fingerprintOf(answers: { register?: () => Promise<void>; load?: () => Promise<string> } = {}) {
  return {
    isAvailable: async () => true,
    registerSecret: vi.fn(answers.register ?? (async () => {})),
    loadSecret: vi.fn(answers.load ?? (async () => customer.password)),
  }
}

it('logs in by finger with what the set-up has stored', async () => {
  const fingerprint = fingerprintOf()
  const phone = await restart({ keyStore: memoryKeyStore(), fingerprint, uniqueDeviceId: 'device-7' })
  phone.setAuthData(customer)
  expect(await phone.syncBiometricAuthState()).toEqual({ isSupported: true, isEnabled: false })

  const device = await phone.saveBiometricAuthData({ ...texts, secret: customer.password })
  expect(device).toEqual({ deviceUUID: 'device-7', deviceSecret: expect.stringMatching(/^[\da-f]{32}$/) })
  expect(fingerprint.registerSecret).toHaveBeenCalledWith(
    expect.objectContaining({ secret: customer.password, confirmationRequired: false, invalidateOnEnrollment: true }),
  )
  expect(await phone.syncBiometricAuthState()).toEqual({ isSupported: true, isEnabled: true })
  expect(await phone.loadBiometricAuthData(texts)).toEqual({ ...customer, ...device })
})

it('stores no device secret when the phone refuses the set-up, and none that the key store loses', async () => {
  const refused = fingerprintOf({ register: () => Promise.reject(new Error('cancelled')) })
  const keyStore = memoryKeyStore()
  const first = await restart({ keyStore, fingerprint: refused })
  await expect(first.saveBiometricAuthData({ ...texts, secret: 's' })).rejects.toThrow('cancelled')
  expect(keyStore.held.size).toBe(0)
  const second = await restart({ fingerprint: fingerprintOf() })
  await expect(second.saveBiometricAuthData({ ...texts, secret: 's' })).rejects.toThrow('no device secret')
})

it('shows no prompt without a stored device secret, and lets nobody in whom the phone refuses', async () => {
  const fingerprint = fingerprintOf({ load: () => Promise.reject(new Error('invalidated')) })
  const keyStore = memoryKeyStore({ authData: JSON.stringify(customer) })
  const phone = await restart({ keyStore, fingerprint })
  expect(await phone.loadBiometricAuthData(texts)).toBeNull()
  expect(fingerprint.loadSecret).not.toHaveBeenCalled()
  expect(phone.logged()).toContain('NO TOKEN')

  keyStore.held.set('biometricAuthToken', 'ab')
  await expect(phone.loadBiometricAuthData(texts)).rejects.toThrow('invalidated')
})
