import { doSaveLog, getRootSettings, type RootSettings } from '@/api'
import { ApiErrorCode, getApiClient, GqlApiAccessDeniedError, RequestPriority, setApiCustomHeaders } from '@/api/client'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { getEnvConstants } from '@/core/env'
import { LogLevel } from '@/core/errors'
import { useI18nStore } from '@/core/app/i18n'
import type { LogRecord } from '@/core/logging'
import { QueryParameterGroup, useQueryParameters } from '@/core/routing'
import { useSyncState } from '@/core/app/stores/modules'
import { useAuthStore } from '@/core/app/stores/session'
import { defineStore, storeToRefs } from 'pinia'
import { shallowRef } from 'vue'
import { restoreApiAddresses, updateApiAddresses } from './apiAddresses'
import { useLanguages } from './languages'
import { repeatOwedLogout } from './repeatOwedLogout'

/** What the server says about this visit before anybody logs in, and the way by which log records reach it. */
export const useRootStore = defineStore('root', () => {
  /** The content tag that requests of the sports line carry. */
  const cTag = shallowRef('')
  const imageCdnUrl = shallowRef('')
  const defaultUICurrency = shallowRef('')
  const ssoServerUrl = shallowRef('')
  /** The requests come from a developer's IP address. */
  const isDevIP = shallowRef(false)
  const isAppMainContentLoaded = shallowRef(false)
  const formatMoneyLocale = shallowRef('')
  const isContentSelectionDisabled = shallowRef(false)
  const desktopScreenMinWidth = shallowRef(0)

  /** The server has begun another session, which does not know yet where the visitor came from. */
  let isNewSession = false
  useEventsBus().on([AppBusEvent.USER_LOGIN, AppBusEvent.USER_LOGOUT], () => (isNewSession = true))
  // Before the refreshes that a logout brings: they would load the guest's page in the customer's language.
  useEventsBus().on(AppBusEvent.USER_LOGOUT, () => chooseLocale(false))

  /** A login has chosen the customer's language; guests read Russian. */
  function chooseLocale(isCustomer: boolean): void {
    const i18n = useI18nStore()
    const locale = isCustomer ? i18n.locale : getEnvConstants().LANGUAGE_RU_RU
    i18n.setLocale(import.meta.env.VITE_LOCALE ?? locale)
  }

  async function fetchData(silent = false): Promise<RootSettings> {
    const auth = useAuthStore()
    const isSameLoginState = auth.rememberLoginState()
    // A refresh in the background is no new visit, so it does not say where the visitor came from.
    const group = [QueryParameterGroup.AFFILIATE, QueryParameterGroup.MARKETING]
    const headers = silent && !isNewSession ? undefined : useQueryParameters().getHeaderParameters({ group })
    const settings = await getRootSettings(
      getApiClient(),
      (data) => data.queries.system.rootSettings,
      { options: {} },
      { silent, headers },
    )

    cTag.value = settings.ctag ?? ''
    imageCdnUrl.value = settings.imageCdnUrl ?? ''
    ssoServerUrl.value = settings.ssoServerUrl ?? ''
    isDevIP.value = settings.isNT
    formatMoneyLocale.value = settings.formatMoneyLocale ?? ''
    desktopScreenMinWidth.value = settings.desktopScreenMinWidth ?? 0
    const isCustomer = settings.isCustomerLoggedIn && (auth.isLoggedIn || !auth.isNewLoginNeeded())
    chooseLocale(isCustomer)
    if (settings.defaultUICurrency) defaultUICurrency.value = settings.defaultUICurrency
    // An answer that a login or logout has overtaken speaks of the session before.
    // And while a forgotten PIN is made new, the server's short session is no login.
    const isOvertaken = !isSameLoginState() || auth.isLoggingIn || auth.isTemporarySession
    if (isOvertaken) return settings
    isNewSession = false
    if (auth.isLogoutOwed()) {
      void repeatOwedLogout(settings.isCustomerLoggedIn)
      return settings
    }
    if (auth.isLoggedIn && !isCustomer) announceEndedSession()
    // The answer to a login was lost, or the customer has logged in beside this tab. A start loads everything anyway.
    const isFound = !auth.isLoggedIn && isCustomer && isAppMainContentLoaded.value
    auth.setLoggedIn(isCustomer)
    if (isFound) useEventsBus().emit(AppBusEvent.USER_LOGIN, {})
    return settings
  }

  /** A failure to log must not be logged: it would never end. */
  async function log(record: LogRecord): Promise<void> {
    if (record.level === LogLevel.DEBUG && !isDevIP.value) return
    const isSameSession = getApiClient().rememberSession()
    const options = { silent: true, priority: RequestPriority.LOW }
    try {
      await doSaveLog(getApiClient(), (data) => data.mutations.logging.saveLog, { options: record }, options)
    } catch {
      // A login or logout drops what was to be written. This is nobody's, and may tell how it came to that.
      if (!isSameSession()) void log(record)
    }
  }

  restoreApiAddresses()
  useSyncState(fetchData, 'root')
  const firstAnswer = fetchData()

  return {
    cTag,
    imageCdnUrl,
    defaultUICurrency,
    ssoServerUrl,
    isDevIP,
    isAppMainContentLoaded,
    formatMoneyLocale,
    isContentSelectionDisabled,
    desktopScreenMinWidth,
    ...useLanguages(),

    fetchData,
    awaitFirstAnswer: () => firstAnswer,
    log,
    updateApiSettings: updateApiAddresses,
    setAppAdHeader: (value: string) => setApiCustomHeaders({ 'x-app-ad': value }),
    setCTag: (tag: string) => void (cTag.value = tag),
    setImageCdnUrl: (address: string) => void (imageCdnUrl.value = address),
    setDefaultUICurrency: (currency: string) => void (defaultUICurrency.value = currency),
    setSsoUrl: (address?: string | null) => void (ssoServerUrl.value = address ?? ''),
    setDevIP: (flag: boolean) => void (isDevIP.value = flag),
    setIsContentSelectionDisabled: (flag: boolean) => void (isContentSelectionDisabled.value = flag),
    setAppMainContentLoaded: () => void (isAppMainContentLoaded.value = true),
  }
})

/**
 * These settings may tell of it before a request of the customer is refused. Without the same answer to both, the
 * customer would be logged out without a word, and what the stores hold of them would stay.
 */
function announceEndedSession(): void {
  const error = new GqlApiAccessDeniedError({ extensions: { errorCode: ApiErrorCode.API_ACCESS_DENIED.code } })
  useEventsBus().emit(AppBusEvent.API_ERROR, { error })
}

export function useIsDevIP() {
  const { isDevIP } = storeToRefs(useRootStore())
  return { isDevIP }
}
