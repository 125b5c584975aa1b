import { G2svErrorCode, PinCodeErrorCode, CaptchaType } from '@/api'
import { ApiConnectionError, ApiRequestAbortedError, getApiClient, GqlApiCaptchaRequiredError } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter, useRouterStore } from '@/core/app/stores/router'
import { useIsLoggedIn } from '@/core/app/stores/session'
import { DialogAction } from '@/core/app/ui-state/dialogs'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { convertToBaseError } from '@/core/errors'
import { RouteName } from '@/core/routing'
import { useIsStanding } from '@/core/utils/dom'
import { getFullAuthData } from '@/device/keystore'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import { CaptchaRequesterStrategy } from '@/forms/core/captchaVocabulary'
import { computed, shallowRef } from 'vue'
import { solveCaptcha } from '../captcha/solveCaptcha'
import { useDeviceFingerprints } from '../device-id/identity.store'
import { usePinCodeModule } from '../pin/pinCode.module'
import { PinCodeStep } from '../pin/PinCodeStep'
import { useUserStore } from '../user/user.store'
import { useNavigationFailure } from '../visit/useNavigationFailure'
import { useBiometricAuthStore, type BiometricLogin } from './biometricAuth.store'
import { useLoginStore } from './login.store'
import { codeOf, INVALID_LOGIN_DATA, isWrongLogin, useLoginWarnings } from './loginErrors'
import { rememberLogin, sendEnteredLogin, updateSavedLoginAfterFailure, type LoginContext } from './passwordLogin'
import type { EnteredLogin } from './useLoginForm'

interface Captcha {
  captchaAnswer: string | null
  captchaType: CaptchaType | null
}

/**
 * The two ways in, by form and by finger, one at a time. Neither leaves the page after a success: the router does, as
 * soon as somebody is logged in.
 */
export function useSignIn({ emptyPassword }: { emptyPassword: () => void }) {
  const { $t } = useI18n()
  const router = useAppRouter()
  const store = useLoginStore()
  const user = useUserStore()
  const biometric = useBiometricAuthStore()
  const { getDeviceFingerprints } = useDeviceFingerprints()
  const { messageOf, warn } = useLoginWarnings()

  const { isLoggedIn } = useIsLoggedIn()
  const hasLeavingFailed = useNavigationFailure()
  const isSending = shallowRef(false)
  /** Also after a success: a second tap must not log in again while the next page is loaded. */
  const isPending = computed(() => isSending.value || (isLoggedIn.value && !hasLeavingFailed.value))
  const incorrectLoginMessage = shallowRef('')
  /** A failure that comes after the customer has left is nobody's business any more. */
  const isStanding = useIsStanding()

  async function oneAtATime(logIn: () => Promise<void>): Promise<void> {
    if (isPending.value || !isStanding()) return
    if (isLoggedIn.value) return void router.replace({ name: RouteName.HOME })
    isSending.value = true
    incorrectLoginMessage.value = ''
    // It must hear of the login, to offer the PIN anew.
    usePinCodeModule()
    try {
      await logIn()
    } finally {
      isSending.value = false
    }
  }

  /** It may take long, and by then somebody else may be in or about to. */
  async function describeDevice() {
    const isSameSession = getApiClient().rememberSession()
    const [{ deviceFingerprint, deviceFingerprintJs }, { cordovaDeviceUUID, appGUID }] = await Promise.all([
      getDeviceFingerprints(),
      getFullAuthData(),
    ])
    if (!isSameSession()) throw new ApiRequestAbortedError()
    return { fingerprint: deviceFingerprint, fpjsVisitorId: deviceFingerprintJs, cordovaDeviceUUID, appGUID }
  }

  /** Nothing when the challenge was closed or has failed, which ends the attempt. */
  async function askCaptcha({ extensions }: GqlApiCaptchaRequiredError): Promise<Captcha | undefined> {
    if (!isStanding()) return undefined
    const captchaType =
      Object.values(CaptchaType).find((type) => type === extensions['captchaType']) ?? store.captchaType
    try {
      const token = await solveCaptcha({ captchaType, captchaRequesterStrategy: CaptchaRequesterStrategy.LOGIN })
      return token && isStanding() ? { captchaAnswer: token, captchaType } : undefined
    } catch (error) {
      useEventsBus().emit(AppBusEvent.API_ERROR, { error: convertToBaseError(error) })
      return undefined
    }
  }

  /** Says whether the server has only held the login back for a code, which another page asks for. */
  async function handOver(error: unknown, context: LoginContext): Promise<boolean> {
    // The page that the guest wanted opens when that one is done.
    const state = { toRoute: useRouterStore().getWantedRoute() }
    switch (codeOf(error)) {
      case PinCodeErrorCode.PIN_CODE_VERIFICATION_NEEDED:
        user.setPinCodeData({ ...context, pinCode: '' })
        usePinCodeModule().mutations.setStep(PinCodeStep.LOGIN)
        await router.replace({ name: RouteName.PIN_CODE, state })
        return true
      case G2svErrorCode.G2SV_REQUIRED:
        await router.push({ name: RouteName.TWO_FACTOR_AUTHENTICATION_LOGIN, state })
        return true
      default:
        return false
    }
  }

  async function sendForm(entered: EnteredLogin, captcha: Captcha): Promise<void> {
    const context = { ...captcha, ...(await describeDevice()), loginType: entered.loginType }
    try {
      await sendEnteredLogin(entered, context)
    } catch (error) {
      if (!(error instanceof GqlApiCaptchaRequiredError)) return handleLoginError(error, entered, context)
      const solved = await askCaptcha(error)
      return solved && sendForm(entered, solved)
    }
    rememberLogin(entered)
  }

  async function handleLoginError(error: unknown, entered: EnteredLogin, context: LoginContext): Promise<void> {
    const message = messageOf(error)
    useAnalytics().push(MetrikaGoal.Z_LOGGED_IN, { login: { error: { message, code: codeOf(error) } } })
    updateSavedLoginAfterFailure(entered, error, !isStanding())
    if (!isStanding() || (await handOver(error, context))) return
    if (isWrongLogin(error)) {
      incorrectLoginMessage.value = message
      emptyPassword()
    } else warn(message).subscribe({ [DialogAction.MODAL_CLOSE]: emptyPassword })
  }

  const askForNewFinger = () => warn($t('DUV2_FINGER_REQUIRED_REFRESH'), $t('DUV2_FINGER_LOGIN_ERROR'))

  function reportFingerError() {
    emptyPassword()
    if (biometric.isEnabled) warn($t('JS_FINGERPRINT_ERROR_LOGIN'))
    else askForNewFinger()
  }

  /** Null when the login by finger is off, or the phone has not let the finger pass. */
  async function askFinger() {
    try {
      return await biometric.auth()
    } catch {
      if (isStanding()) reportFingerError()
      return null
    }
  }

  async function sendFinger({ login, ...proof }: BiometricLogin, captcha: Captcha): Promise<void> {
    const { fingerprint, cordovaDeviceUUID, appGUID } = await describeDevice()
    const context = { ...captcha, fingerprint, loginType: null, cordovaDeviceUUID, appGUID }
    try {
      await user.authFingerprint({ username: login, ...proof, ...context })
    } catch (error) {
      if (!(error instanceof GqlApiCaptchaRequiredError)) return handleFingerError(error, context)
      const solved = await askCaptcha(error)
      // A challenge may stay open for long, and the phone change hands.
      const released = solved && (await askFinger())
      if (released) await sendFinger(released, solved)
    }
  }

  async function handleFingerError(error: unknown, context: LoginContext): Promise<void> {
    const isOutdated = codeOf(error) === INVALID_LOGIN_DATA
    if (isOutdated) biometric.reset()
    if (!isStanding() || (await handOver(error, context))) return
    if (isOutdated) askForNewFinger()
    else if (error instanceof ApiConnectionError) warn(messageOf(error))
    else reportFingerError()
  }

  async function signInByFinger(): Promise<void> {
    const released = isStanding() ? await askFinger() : null
    if (released) await oneAtATime(() => sendFinger(released, { captchaAnswer: null, captchaType: null }))
  }

  return {
    isPending,
    incorrectLoginMessage,
    signInByForm: (entered: EnteredLogin) =>
      oneAtATime(() => sendForm(entered, { captchaAnswer: null, captchaType: store.captchaType })),
    signInByFinger,
  }
}
