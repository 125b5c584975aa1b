import {
  doLoginPinCode,
  getUserData,
  getUserProfileBonus,
  logout as sendLogout,
  type CustomerData,
  type DoLoginData,
  type LoginFingerprintInput,
  type LoginG2SVInput,
  type LoginInput,
  type LoginPinCodeInput,
  type LoginSsoInput,
  type ProfileData,
} from '@/api'
import {
  ApiConnectionError,
  ApiRequestAbortedError,
  getApiClient,
  GqlApiAccessDeniedError,
  RequestPriority,
  type GqlRequestOptions,
  type SessionGuard,
} from '@/api/client'
import { noop, Timer } from '@/core/async'
import { AppBusEvent, useEventsBus, type BusEvent } from '@/core/bus'
import { useI18nStore } from '@/core/app/i18n'
import { logger } from '@/core/logging'
import { useSyncState } from '@/core/app/stores/modules'
import { useAuthResponseStore, useAuthStore } from '@/core/app/stores/session'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { readAuthDataAnew } from '@/device/keystore'
import { useAnalytics } from '@/device/services/analytics'
import { nextTick, shallowRef } from 'vue'
import { captchaChallengeWasShown } from '@/forms/core/captchaMark'
import { useCurrencyStore } from '../money/currency.store'
import { useCustomerFinanceStore } from '../money/customerFinance.store'
import { useCustomerDataStore } from '../state/customerData.store'
import { confirmDeviceCustomer, handDeviceOver, useDeviceCustomerStore } from '../state/deviceCustomerLogin'
import { useCustomerMemory, useSessionEnd } from '../state/sessionEnd'
import { isHeldBack, LoginMethod, sendLogin, type LoginAttempt } from './logIn'
import { syncCustomerTimeZone } from './timeZone'

/** A login that the server holds back until the PIN code is there, as the login page has left it. */
export type PinCodeLogin = Omit<LoginPinCodeInput, 'pinCode'> & { pinCode: string }

/** True for requests whose failures the customer need not see, or all options of the requests. */
export type Silence = boolean | GqlRequestOptions

const loginRequestOptions = { priority: RequestPriority.HIGH, timeout: 60_000 }

const toRequestOptions = (silence?: Silence): GqlRequestOptions =>
  typeof silence === 'object' ? silence : { silent: silence }

/** Login and logout, and the data that come with them. */
export function useSessionPart() {
  const flags = useAuthStore()
  const customer = useCustomerDataStore()
  const bus = useEventsBus()
  const rememberCustomer = useCustomerMemory()

  const profileData = shallowRef<ProfileData | null>(null)
  const pinCodeData = shallowRef<PinCodeLogin | null>(null)

  /** Nothing when the session has ended since: a record makes the client take the customer for logged in. */
  async function requestCustomerData(silence?: Silence): Promise<CustomerData | null> {
    const isSameCustomer = rememberCustomer()
    const { customerData } = await getUserData(
      getApiClient(),
      (data) => data.queries.customer.getUserData,
      { options: {} },
      toRequestOptions(silence),
    )
    return isSameCustomer() ? customerData : null
  }

  /**
   * Every record of a customer comes by here. In another tab of the browser somebody else may have logged in, and since
   * then the server answers this tab as them: what the page holds of the customer before ends as with a logout.
   */
  async function takeCustomerData(record: CustomerData | null): Promise<void> {
    if (!record) return
    const isSomebodyElse = flags.isLoggedIn && customer.isLoaded && record.customerLogin !== customer.login
    if (isSomebodyElse) {
      flags.setLoggedIn(false)
      announce(AppBusEvent.USER_LOGOUT)
      readAuthDataAnew()
      // The pages of a customer must see it, too.
      await nextTick()
    }
    confirmDeviceCustomer(record.customerLogin)
    customer.setupCustomerData(record)
    const { balance, currency } = record
    if (typeof balance === 'number' && typeof currency === 'string') {
      // Any balance with a time of its own is newer.
      useCustomerFinanceStore().setBalance(balance, 1)
      useCurrencyStore().setCurrency(currency)
    }
    if (!isSomebodyElse) return
    announce(AppBusEvent.USER_LOGIN)
    void loadProfileData()
  }

  async function loadCustomerData(silence?: Silence): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const record = await customer.keepChangesDuring(requestCustomerData(silence))
    // Two answers may come at once, and the first has just found somebody else.
    if (isSameCustomer()) await takeCustomerData(record)
  }

  // The customer's record stays until the server has heard of a logout. These figures would be shown to the next one.
  useSessionEnd(() => (profileData.value = null))

  /** Always silent: no login, start or page waits for these figures. */
  async function loadProfileData(): Promise<void> {
    const isSameCustomer = rememberCustomer()
    const answer = await getUserProfileBonus(
      getApiClient(),
      (data) => data.queries.customer.getProfileData,
      { options: {} },
      { silent: true },
    )
    if (isSameCustomer() && answer.profileData) profileData.value = answer.profileData
  }

  /** Whoever waits, waits for the record. The figures of the profile join it when they come. */
  async function loadUserData(silence?: Silence): Promise<void> {
    const record = loadCustomerData(silence)
    void loadProfileData()
    await record
  }

  /** Subscribers are other subjects: a fault of theirs is no failure of the login or logout. */
  function announce(event: BusEvent<Record<string, never>>) {
    try {
      bus.emit(event, {})
    } catch (error) {
      logger.error(`[Session] ${event.key} was not heard by everybody`, error)
    }
  }

  /** The code of the second factor comes without a name: the login that has waited for it had one. */
  async function handOverAfter(
    login: Promise<unknown>,
    { payload }: LoginAttempt,
    isWanted: SessionGuard,
  ): Promise<void> {
    const error: unknown = await login.then(noop, (reason: unknown) => reason)
    if (!('username' in payload)) return
    if (error instanceof ApiConnectionError) useDeviceCustomerStore().unansweredLogin = payload.username
    else if (!error || (isHeldBack(error) && isWanted())) await handDeviceOver(payload.username)
  }

  /** Where the server takes no batches, the record may have been asked for before the login counted. */
  function askAgainIfTooEarly(error: unknown): Promise<CustomerData | null> {
    if (error instanceof GqlApiAccessDeniedError) return requestCustomerData(loginRequestOptions)
    throw error
  }

  /**
   * The record is asked for in the same batch as the login itself, behind it. It is not taken when the login was refused:
   * the server may still know somebody else in this session.
   */
  async function sendWithRecord(attempt: LoginAttempt): Promise<DoLoginData> {
    const isWanted = getApiClient().rememberSession()
    const login = flags.requestLogin(() => sendLogin(attempt, loginRequestOptions))
    const record = requestCustomerData(loginRequestOptions)
    // After a refused login it is refused as well; the login's own answer says why.
    record.catch(noop)

    await handOverAfter(login, attempt, isWanted)
    const answer = await login
    const customerData = await record.catch(askAgainIfTooEarly)
    if (!isWanted()) throw new ApiRequestAbortedError()
    await takeCustomerData(customerData)
    return answer
  }

  /** The one way into a session. */
  async function authByMethod(attempt: LoginAttempt): Promise<void> {
    getApiClient().clearQueue()
    const { showFortuneWheelWindow } = await flags.whileLoggingIn(() => sendWithRecord(attempt))
    useAuthResponseStore().setFortuneWheelStatus(showFortuneWheelWindow ?? false)
    announce(AppBusEvent.USER_LOGIN)
    void loadProfileData()
    reportLogin(attempt, customer.customerData)
    announce(AppBusEvent.NATIVE_SYNC_APP_UPDATE_SETTINGS)
    // It loads the page anew, so whoever waits for the login must be able to finish first.
    Timer.setTimeout(() => void switchLanguage(customer.userLanguageTag), 0)
  }

  async function switchLanguage(languageTag: string) {
    try {
      await useI18nStore().setLanguageTag({ languageTag, reload: true })
    } catch (error) {
      logger.warn("[Session] The customer's language could not be set", error)
    }
  }

  const forgetCaptcha = () => sessionStorage.removeItem(captchaChallengeWasShown)

  async function authByPassword(payload: LoginInput): Promise<void> {
    await authByMethod({ loginMethod: LoginMethod.DEFAULT, payload })
    forgetCaptcha()
  }

  async function authCas(payload: LoginSsoInput): Promise<void> {
    await authByMethod({ loginMethod: LoginMethod.CAS, payload })
    forgetCaptcha()
  }

  async function doPinCodeLogin(pinCode: string): Promise<void> {
    await flags.requestLogin(() =>
      doLoginPinCode(getApiClient(), (data) => data.mutations.auth.loginPinCode, {
        options: { ...pinCodeData.value, pinCode },
      }),
    )
    // The record of an earlier customer may still be here.
    forgetCustomer()
    // Before the others hear of the login: some of them ask whether somebody is logged in.
    flags.setLoggedIn(true)
    announce(AppBusEvent.USER_LOGIN)
    setPinCodeData(null)
  }

  function setPinCodeData(login: PinCodeLogin | null) {
    pinCodeData.value = login
  }

  async function logout(): Promise<void> {
    getApiClient().clearQueue()
    flags.setLoggedIn(false)
    // Should the server not hear of it, the refresh of the root settings tells it again.
    flags.setLogoutOwed(true)
    await sendLogout(getApiClient(), (data) => data.mutations.auth.logout, {}, { isWanted: flags.isLogoutOwed })
    if (flags.settleLogout()) announce(AppBusEvent.USER_LOGOUT)
  }

  function forgetCustomer() {
    customer.setCustomerData(null)
    profileData.value = null
  }

  // A PIN, or a login whose answer was lost, lets a customer in without their record.
  bus.on(AppBusEvent.USER_LOGIN, () => {
    if (!customer.isOfSameCustomer()) forgetCustomer()
    if (!customer.isLoaded) void loadUserData(true)
  })
  // Not by `useSessionEnd`: the record stays until the server has heard of the logout, which may take a second try.
  bus.on(AppBusEvent.USER_LOGOUT, forgetCustomer)
  bus.on([AppBusEvent.USER_LOGIN, AppBusEvent.USER_LOGOUT], () => void syncCustomerTimeZone(rememberCustomer()))
  bus.on([AppBusEvent.NEW_BET_HAS_BEEN_PLACED, AppBusEvent.UPDATE_USER_BONUS_DATA], () => void loadProfileData())
  // Who comes back to this tab may be somebody else by now.
  bus.on(AppBusEvent.WINDOW_VISIBILITY_CHANGED, ({ isVisible }) => {
    if (isVisible && flags.isLoggedIn) void loadCustomerData(true)
  })
  useSyncState(async (silent) => flags.isLoggedIn && loadUserData(silent), 'user', { disableLoginLogoutHandlers: true })

  return {
    profileData,
    pinCodeData,
    auth: authByPassword,
    authCas,
    authG2sv: (payload: LoginG2SVInput) => authByMethod({ loginMethod: LoginMethod.G2SV, payload }),
    authFingerprint: (payload: LoginFingerprintInput) =>
      authByMethod({ loginMethod: LoginMethod.FINGERPRINT, payload }),
    doPinCodeLogin,
    setPinCodeData,
    logout,
    signOut: logout,
    forgetCustomer,
    loadUserData,
    loadCustomerData,
  }
}

function reportLogin({ loginMethod, payload }: LoginAttempt, record: CustomerData | null) {
  const { captchaType, loginType } = payload as Partial<LoginInput>
  const userId = record?.customerLogin ?? ''
  const analytics = useAnalytics()
  analytics.loginSuccess({ loginMethod, captchaType, loginTab: loginType || 'default', userId })
  analytics.yandexZInit({
    userId,
    // No status at all is what the trackers call a normal customer.
    customerType: record?.vipStatus ? String(record.vipStatus) : undefined,
    country: record?.countryName,
    currentTheme: useThemeStore().theme,
  })
}
