/*
 * Signs guests in through `openSignIn` against the backend that runs inside the tests, and checks
 * what reaches the server, which dialog opens and whether the page navigates. Several tests start
 * a login without awaiting it, change something meanwhile (the guest leaves, a captcha is solved)
 * and only then await it. That order matters, because the rules under test are the ones
 * `useSignIn` applies after each wait.
 */
import { LoginType } from '@/api'
import { useI18nStore } from '@/core/app/i18n'
import { useRootStore } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { noop } from '@/core/async'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { setAuthData } from '@/device/keystore'
import { useAnalytics } from '@/device/services/analytics'
import { memoryKeyStore } from '@/device/testing/standInPhone'
import { beforeEach, expect, it, vi } from 'vitest'
import { useUserStore } from '../user/user.store'
import { useBiometricAuthStore } from './biometricAuth.store'
import { issueCaptchaAnswer } from '../../../../backend/entrance/captcha'
import { singleSignOn } from '../../../../backend/entrance/singleSignOn'
import { useCasAuthStore } from './casAuth.store'
import { openSignIn } from './testing/openSignIn'

const current = useBackendInTests()
const password = 'Pass-1234'

beforeEach(async () => {
  vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
  // Translations return their own key, which is why the tests can compare dialog texts with keys
  // such as `DUV2_FINGER_REQUIRED_REFRESH`.
  vi.spyOn(useI18nStore(), 'getTranslationFunction').mockReturnValue((key: string) => key)
  await useSiteConfigStore().updateSiteConfigSettings()
  useDialogsStore()
  useUserStore()
  useCasAuthStore()
  await current.server.settle()
})

async function openPage() {
  const page = openSignIn()
  // A login drops what else is being asked for.
  await current.server.settle()
  // With neither `isSaved` nor `shouldSave` set, `getTicket` answers false at once, so the login
  // goes by password without asking single sign-on.
  const signIn = (username: string, shouldSave = false) =>
    page.signInByForm({ username, password, loginType: LoginType.ACCOUNT, isSaved: false, shouldSave })
  return { ...page, signIn }
}

/**
 * Counts each journalled operation with "login" in its name, in upper or lower case, and not just
 * `doLogin`.
 */
const attempts = () => current.server.backend.journal.latest.filter(({ operation }) => /login/i.test(operation)).length

/**
 * Must run while a login is pending: it waits for the dialog which that login opens, then closes
 * it with an answer issued by the same backend world.
 */
async function solveCaptcha() {
  const dialogs = useDialogsStore()
  await vi.waitFor(() => expect(dialogs.currentDialog).toBeDefined())
  const captchaResponse = issueCaptchaAnswer(current.server.backend.world)
  dialogs.callAction(dialogs.currentDialog!.dialog.id, DialogAction.MODAL_CLOSE, { captchaResponse })
}

it.each([
  { login: '1000002', asks: 'the PIN' },
  { login: '1000003', asks: 'a code' },
  { login: '1000004', asks: 'a captcha' },
  { login: 'nobody', asks: 'another password' },
])('leaves a guest alone who has left before the server asks for $asks', async ({ login }) => {
  const { signIn, leave, navigate } = await openPage()
  const signing = signIn(login)
  // Leaving does not cancel the login under way. It still reaches the server, but its failure
  // finds the page gone and opens nothing.
  leave()
  await signing
  // `oneAtATime` turns this one away because the page no longer stands, so the count below stays
  // at 1 instead of 2.
  await signIn(login)
  expect(navigate).not.toHaveBeenCalled()
  expect(useDialogsStore().currentDialog).toBeUndefined()
  expect(attempts()).toBe(1)
})

it('sends no login when the page was left over the captcha', async () => {
  const { signIn, leave } = await openPage()
  const signing = signIn('1000004')
  await vi.waitFor(() => expect(useDialogsStore().currentDialog).toBeDefined())
  leave()
  // The right answer still comes back to `askCaptcha`, which drops it once the page is gone.
  // Otherwise `sendForm` would send a second login.
  await solveCaptcha()
  await signing
  expect(attempts()).toBe(1)
})

it('logs in with the password once single sign-on has been switched off', async () => {
  const { world, journal } = current.server.backend
  const readSettings = () =>
    Promise.all([useSiteConfigStore().updateSiteConfigSettings(), useRootStore().fetchData(true)])
  singleSignOn(world).isOn = true
  await readSettings()
  await useCasAuthStore().getSavedLogins()
  singleSignOn(world).isOn = false
  await readSettings()

  const { signIn } = await openPage()
  // `shouldSave` has to be true here: with false, `getTicket` would return before it looks at the
  // single sign-on store, and the switch would go untested.
  await signIn('1000001', true)
  expect(useAuthStore().isLoggedIn).toBe(true)
  expect(journal.count('doLogin')).toBe(1)
})

it('asks for the finger again after a captcha, and for none on a page that was left', async () => {
  const proof = { password, deviceUUID: 'phone', deviceSecret: 'secret' }
  current.server.backend.world.customers.find('1000004')!.fingerprints.set(proof.deviceUUID, proof.deviceSecret)
  const askFinger = vi.spyOn(useBiometricAuthStore(), 'auth').mockResolvedValue({ login: '1000004', ...proof })
  const { signInByFinger, leave } = await openPage()
  const signing = signInByFinger()
  await solveCaptcha()
  await signing
  // One call comes from `signInByFinger`, the other from `sendFinger` after the solved captcha and
  // before the login is sent again.
  expect(askFinger).toHaveBeenCalledTimes(2)

  // Being logged in would not stop the question, since `signInByFinger` asks for the finger before
  // `oneAtATime` checks anything. Only the page being gone does.
  leave()
  await signInByFinger()
  expect(askFinger).toHaveBeenCalledTimes(2)
})

// The second and third rows have the same shape and differ in code and message, yet end in
// opposite states. The text follows the state: `reportFingerError` asks for a new finger only when
// the login by finger is off.
it.each([
  { reason: 'Key permanently invalidated', isOn: false, says: 'DUV2_FINGER_REQUIRED_REFRESH' },
  { reason: { code: 7, message: 'Secret not found' }, isOn: false, says: 'DUV2_FINGER_REQUIRED_REFRESH' },
  { reason: { code: 8, message: 'Cancelled' }, isOn: true, says: 'JS_FINGERPRINT_ERROR_LOGIN' },
])('leaves the login by finger on ($isOn) after the reason $reason', async ({ reason, isOn, says }) => {
  const keyStore = memoryKeyStore({ biometricAuthToken: 'secret' })
  // The rejection is made when `loadSecret` is called. A promise rejected here already would count
  // as unhandled before the login reads it.
  const fingerprint = { isAvailable: async () => true, registerSecret: noop, loadSecret: () => Promise.reject(reason) }
  vi.stubGlobal('phonePlugins', { keyStore, fingerprint })
  setAuthData({ login: '1000001', password })
  const { signInByFinger } = await openPage()
  await signInByFinger()
  expect(useDialogsStore().currentDialog?.dialog).toMatchObject({ confirmMessage: says })
  const biometric = useBiometricAuthStore()
  await biometric.syncState()
  expect(biometric.isEnabled).toBe(isOn)
})
