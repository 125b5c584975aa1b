import { provideSubscriptionConditions } from '@/api/client'
import { loadInBackground } from '@/core/async'
import { useWebSocketsConfig } from '@/core/app/composables'
import { afterFirstScreen } from '@/core/app/stores/root'
import { useAuthStore } from '@/core/app/stores/session'
import { useCmsStore } from '@/content'
import { useCountryStore, useCurrencyStore, useCustomerMemory, useFormatMoney } from '@/customer/session'
import { providePhoneNeighbours } from '@/device/services/store'
import { provideFormNeighbours } from '@/forms/core/formNeighbours'
import { usePushNotificationsStore } from '@/support'
import { provideCmsTexts } from '@/ui-kit/content/cmsTexts'
import { provideMoneyFormat } from '@/ui-kit/media/moneyFormat'

/**
 * Lower rooms of the house may not import higher ones; what they need to know of them is handed down here, before the
 * first store that asks.
 */
export function connectRooms(): void {
  const auth = useAuthStore()
  const rememberCustomer = useCustomerMemory()
  const sockets = useWebSocketsConfig()
  void afterFirstScreen().then(() =>
    provideSubscriptionConditions({
      isLoggedIn: () => auth.isLoggedIn,
      isEnabled: () => sockets.isEnabled.value,
    }),
  )

  provideCmsTexts(useCmsStore)
  const formatMoney = useFormatMoney()
  provideMoneyFormat((amount, currency) => formatMoney(amount, currency ? { currency } : {}))
  provideFormNeighbours({
    getCountry: () => useCountryStore().currentCustomerCountryData,
    getCurrencySign: () => useCurrencyStore().formattedCurrency,
    solveCaptcha: async (task) => (await import('@/customer/session/captcha/solveCaptcha')).solveCaptcha(task),
  })
  providePhoneNeighbours({
    readPushState: usePushNotificationsStore,
    async updateBiometricApi() {
      const isSameCustomer = rememberCustomer()
      await afterFirstScreen()
      const { useBiometricAuthStore } = await loadInBackground(
        () => import('@/customer/session/login/biometricAuth.store'),
      )
      // It asks the customer whose login the phone keeps, and nobody else.
      return isSameCustomer() && useBiometricAuthStore().updateBiometricApi()
    },
  })
}
