import { PaymentSystemOpenIn } from '@/api'
import { useAppRouter } from '@/core/app/stores/router'
import { AppBusEvent, useEventBusSubscription } from '@/core/bus'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { isSecureAddress } from '@/core/utils/text'
import { useCustomerMemory } from '@/customer/session'
import { isBankAppAddress, makeDeposit, makeWithdrawal } from '@/device/browser'
import { onMounted } from 'vue'
import { buildRedirectDocument, type Redirect } from './redirectDocument'

export interface HandOff extends Redirect {
  isDeposit: boolean
  openIn: PaymentSystemOpenIn | null
  /** The provider's page may open a bank's application. */
  isDeepLinksAllowed: boolean
  /** Where the customer goes on after the payment. */
  mobileRedirectUrl: string
}

/**
 * Opens the payment window, once, and leads to the page of what it reports, also when that comes late. The window may
 * outlive the session: what it reports then is not for the next customer.
 */
export function useHandOff(handOff: Readonly<HandOff>, onWithdrawalGivenUp: () => void): void {
  const router = useAppRouter()
  const { redirectUrl: url, isDeposit, isDeepLinksAllowed } = handOff
  const redirectHtmlDocument = buildRedirectDocument(handOff)
  const goesToBankApp = isDeposit && !redirectHtmlDocument && isBankAppAddress(url)

  const isSameCustomer = useCustomerMemory()()
  const opening = (name: string) => () => void (isSameCustomer() && router.push({ name }))

  function giveUpWithdrawal() {
    if (!isSameCustomer()) return
    onWithdrawalGivenUp()
    void router.push({ name: RouteName.WITHDRAWALS })
  }
  const onError = isDeposit ? opening(RouteName.DEPOSITSFAIL) : giveUpWithdrawal

  async function openWindow() {
    if (!goesToBankApp && !isSecureAddress(url)) throw new Error('The address of the provider is not a secure one.')
    const shared = { url, redirectHtmlDocument, onError }
    await (isDeposit
      ? makeDeposit({
          ...shared,
          isDeepLinksAllowed,
          onSuccess: opening(RouteName.DEPOSITSOK),
          onProcess: opening(RouteName.DEPOSITSPROCESS),
          onClose: opening(RouteName.DEPOSITS),
        })
      : makeWithdrawal({ ...shared, onSuccess: opening(RouteName.WITHDRAWALOK), onClose: giveUpWithdrawal }))
  }

  function followVisibility({ isVisible }: { isVisible: boolean }) {
    if (goesToBankApp) {
      // A bank's application reports nothing; the customer just comes back.
      if (isVisible) void router.push({ name: RouteName.DEPOSITSPROCESS })
    } else if (!isVisible && handOff.openIn === PaymentSystemOpenIn.NEW_WINDOW) {
      void router.push(handOff.mobileRedirectUrl || { name: RouteName.DEPOSITS })
    }
  }

  useEventBusSubscription(AppBusEvent.WINDOW_VISIBILITY_CHANGED, followVisibility)
  onMounted(() => {
    openWindow().catch((error: unknown) => {
      logger.warn('The payment window failed to open.', error)
      onError()
    })
  })
}
