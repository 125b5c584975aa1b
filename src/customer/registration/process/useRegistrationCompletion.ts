import { FormFieldName, type CustomerData } from '@/api'
import { useRouterStore } from '@/core/app/stores/router'
import { useAuthStore } from '@/core/app/stores/session'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { isString } from '@/core/guards'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { usePinCodeModule } from '@/customer/session/pin/pinCode.module'
import { handDeviceOver, useCustomerDataStore, useCustomerMemory, useUserStore } from '@/customer/session'
import { setAuthData } from '@/device/keystore'
import { useAppsFlyer } from '@/device/services/attribution'
import type { FormValues } from '@/forms/engine/schema'
import { watch, type Ref } from 'vue'
import { RegistrationResultState } from '../forms/vocabulary'
import { useRegistrationModule } from '../registration.module'
import { useRegistrationAnalytics } from './useRegistrationAnalytics'

/** The account exists by now: what fails from here on is for the log, and no failure of the registration. */
async function quietly(step: () => unknown): Promise<void> {
  try {
    await step()
  } catch (error) {
    logger.warn('[Registration] A step after the registration has failed', error)
  }
}

/** Logs the new customer in, and leads on to the first deposit or to the identification that must come before it. */
export function useRegistrationCompletion(regState: Ref<RegistrationResultState>) {
  const customer = useCustomerDataStore()
  const bus = useEventsBus()
  const analytics = useRegistrationAnalytics()
  const rememberCustomer = useCustomerMemory()

  async function rememberNewcomer(login: string, password: unknown) {
    const isSameCustomer = rememberCustomer()
    const { startTimeRegistration: start } = useRegistrationModule().state
    analytics.registrationSuccess(login)
    if (start) analytics.registrationDuration(login, Math.floor((Date.now() - start) / 1000))
    await handDeviceOver(login)
    if (isSameCustomer() && isString(password) && password) setAuthData({ login, password })
  }

  function settle({ ident, customerLogin, isAppsFlyerEnabled, country }: CustomerData) {
    regState.value = ident?.canGamble ? RegistrationResultState.IDENTIFIED : RegistrationResultState.UNIDENTIFIED
    if (customerLogin && isAppsFlyerEnabled) {
      void useAppsFlyer().trackRegistration({ login: customerLogin, country: country ?? '' })
    }
  }

  /** The login closes the registration with a navigation of its own, which would undo one that has begun before. */
  function leadOn({ ident }: CustomerData) {
    const isSameCustomer = rememberCustomer()
    const routes = useRouterStore()
    const to = { name: ident?.canGamble ? RouteName.DEPOSITS : RouteName.IDENTIFICATION }
    watch(
      () => routes.currentRoute,
      () => isSameCustomer() && bus.emit(AppBusEvent.REDIRECT, { to }),
      { once: true },
    )
  }

  /** Newcomers who have left the page meanwhile stay where they are. */
  return function handleRegistrationComplete(record: CustomerData, formData: FormValues, isPageOpen: boolean): void {
    const { customerLogin } = record
    if (isPageOpen) leadOn(record)
    // It must hear of the login, to offer the PIN.
    usePinCodeModule()
    customer.setCustomerData(record)
    useAuthStore().setLoggedIn(true)
    settle(record)
    if (customerLogin) void quietly(() => rememberNewcomer(customerLogin, formData[FormFieldName.PASSWORD]))
    void quietly(() => bus.emit(AppBusEvent.USER_LOGIN, {}))
    // Silent, or a lost connection would open a dialog over a customer for whom all went well.
    void quietly(() => useUserStore().loadCustomerData(true))
    analytics.loggedInSuccess()
    analytics.yandexZInit()
  }
}
