import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useAuthStore } from '@/core/app/stores/session'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { getAuthData, removeAuthData, setAuthData } from '@/device/keystore'
import { useAnalytics } from '@/device/services/analytics'
import { memoryKeyStore } from '@/device/testing/standInPhone'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { useUserStore } from '../user/user.store'
import { useBiometricAuthStore } from './biometricAuth.store'
import { arrangeLastOffer, takeOffer } from './biometricOffers'

it.each([
  { most: 0, between: 0, isSwitchedOff: false, offers: 'LL--' },
  { most: 5, between: 3, isSwitchedOff: false, offers: 'oo---o---o---L-----' },
  { most: -1, between: -1, isSwitchedOff: false, offers: 'ooooo' },
  { most: 5, between: 3, isSwitchedOff: true, offers: 'L-----' },
  { most: 0, between: 0, isSwitchedOff: true, offers: 'LLL--' },
])('offers (o), or for the last time (L), at the logins $offers', ({ most, between, isSwitchedOff, offers }) => {
  const settings = { faceTouchIDReminderCount: most, faceTouchIDReminderFrequency: between }
  if (isSwitchedOff) arrangeLastOffer(settings)
  const seen = Array.from(offers, () => takeOffer(settings)).map((offer) => (offer ? (offer.isLast ? 'L' : 'o') : '-'))
  expect(seen.join('')).toBe(offers)
})

describe('on a phone with a sensor', () => {
  const current = useBackendInTests()
  const credentials = { login: '1000001', password: 'Pass-1234' }
  let keyStore: ReturnType<typeof memoryKeyStore>
  let biometric: ReturnType<typeof useBiometricAuthStore>

  beforeEach(async () => {
    vi.spyOn(useAnalytics(), 'push').mockReturnValue()
    keyStore = memoryKeyStore()
    const fingerprint = { isAvailable: async () => true, registerSecret: async () => {}, loadSecret: async () => '' }
    vi.stubGlobal('phonePlugins', { keyStore, fingerprint, uniqueDeviceId: Promise.resolve('phone') })
    removeAuthData()
    const user = useUserStore()
    await useSiteConfigStore().updateSiteConfigSettings()
    await current.server.settle()
    await user.auth({ username: credentials.login, password: credentials.password })
    biometric = useBiometricAuthStore()
    await biometric.syncState()
  })

  it('releases a login that was not saved before the set-up, and follows a new password', async () => {
    await biometric.enable(credentials)
    const deviceSecret = current.server.backend.world.customers.find('1000001')?.fingerprints.get('phone')
    expect(await biometric.auth()).toEqual({ ...credentials, deviceUUID: 'phone', deviceSecret })

    await useUserStore().changePassword({ oldPassword: credentials.password, newPassword: 'New 100%' })
    await vi.waitFor(() => expect(current.server.backend.journal.count('enableFingerprintLogin')).toBe(2))
    expect(await getAuthData()).toEqual({ login: '1000001', password: 'New 100%' })
  })

  it('stays off when the server has refused the set-up', async () => {
    setAuthData(credentials)
    await biometric.enable({ ...credentials, password: 'wrong' })
    expect(await biometric.auth()).toBeNull()
    expect(biometric.isEnabled).toBe(false)
  })

  it('withdraws the offer when the session ends, also one that is still on its way', async () => {
    const dialogs = useDialogsStore()
    await biometric.showModal(credentials)
    expect(dialogs.currentDialog).toBeDefined()
    const offering = biometric.showModal(credentials)
    useAuthStore().forgotSession()
    await offering
    expect(dialogs.currentDialog).toBeUndefined()
  })

  it('asks to renew the token of an older version in place of the offer', async () => {
    keyStore.held.set('fingerprintToken', 'old')
    setAuthData(credentials)
    await biometric.showModal(credentials)
    const dialogs = useDialogsStore()
    expect(dialogs.currentDialog?.dialog['isCloseAllowed']).toBe(false)
    dialogs.callAction(dialogs.currentDialog!.dialog.id, DialogAction.CONFIRM)
    await vi.waitFor(() => expect(biometric.isEnabled).toBe(true))
    expect(keyStore.held.has('fingerprintToken')).toBe(false)
  })

  it('drops such a token without a word when no login is saved', async () => {
    keyStore.held.set('fingerprintToken', 'old')
    expect(await biometric.updateBiometricApi()).toBe(false)
    expect(keyStore.held.has('fingerprintToken')).toBe(false)
  })
})
