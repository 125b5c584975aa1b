import { VerificationStatus } from '@/api'
import { getApiClient } from '@/api/client'
import { useAppRouter } from '@/core/app/stores/router'
import { noop } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useCustomerDataStore } from '@/customer/session'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import type { FormValues } from '@/forms/engine/schema'
import { findDismissal } from '@/ui-kit/overlay/layers'
import { computed } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'
import { useDepositBonusStore } from '../deposit-bonus/depositBonus.store'
import { setPreviousPageUrl } from '../navigation/setPreviousPageUrl'
import { usePermission } from '../navigation/usePermission'
import { isDepositPaymentSystem, PaymentsFormStep } from '../records'
import { usePaymentsModule } from '../store/payments.module'
import { useBackToList } from '../useBackToList'
import { usePaymentPage } from './usePaymentPage'

const verifiedEnough: readonly unknown[] = [VerificationStatus.IN_PROCESS, VerificationStatus.SUCCESS]

export function useDepositPage() {
  const router = useAppRouter()
  const customer = useCustomerDataStore()
  const bonuses = useDepositBonusStore()
  const isPermitted = usePermission()
  const { state, actions } = usePaymentsModule()
  /** The list says what keeps the customer from paying. */
  const turnAway = useBackToList(true)
  const page = usePaymentPage({ open, turnAway })

  const showVerification = computed(() => {
    // In the place of the form it would take away who tells what became of the payment.
    if (page.isPending.value || state.isPaymentDone) return false
    const system = state.currentPaymentSystem
    const isDemanded = isDepositPaymentSystem(system) && Boolean(system.forcedCustomerVerificationRequired)
    return isDemanded && !verifiedEnough.includes(customer.verificationStatus)
  })

  async function open(systemId: string) {
    useAnalytics().push(MetrikaGoal.Z_OPEN_DEPOSIT_METHOD, { deposits: { openDepositMethod: systemId } })
    setPreviousPageUrl()
    bonuses.setChoosingBonusBeforeDeposit(false)
    const opening = actions.loadDepositSystem(systemId)
    const isStillOpen = actions.rememberOpenSystem()
    // The form travels alone: without the rest it only lacks bonuses, and the offer to cancel withdrawals.
    void getApiClient().flush()
    void bonuses.getPaymentBonuses()
    actions.loadWithdrawalStats().catch(noop)

    await opening
    if (!isStillOpen()) return
    const name = state.currentPaymentSystem?.paymentSystemId
    if (name && name !== systemId) {
      const { query } = router.currentRoute.value
      await router.replace({ name: RouteName.DEPOSITS_DETAILS, params: { name }, query })
    }
    const mayPay = await isPermitted()
    if (!isStillOpen()) return
    if (!mayPay) return turnAway()

    if (state.loadingError) void page.showLoadingError()
    else if (!state.currentPaymentSystem) await router.replace({ name: RouteName.DEPOSITS })
    page.isLoading.value = false
  }

  // Whoever chooses a bonus here takes a link's out of the form's address. That of the list would undo the choice.
  onBeforeRouteLeave((to, from) => {
    const isLinkGivenUp = to.name === RouteName.DEPOSITS && to.query['campaignId'] && !from.query['campaignId']
    // What lies over the page answers the step, and the redirected history would not come back.
    if (!isLinkGivenUp || !router.isStepBack() || findDismissal()) return true
    const { campaignId: _campaignId, sum: _sum, ...query } = to.query
    return { name: RouteName.DEPOSITS, query, replace: true }
  })

  const handleSubmit = (values: FormValues) =>
    page.whilePending(async () => {
      if (state.formStep === PaymentsFormStep.INITIAL) {
        useAnalytics().push(MetrikaGoal.Z_CLICK_DEPOSIT, { deposits: { clickDeposit: router.getParam('name') } })
      }
      await page.awaitAnswer(actions.submitDeposit(page.prepareSubmitData(values)))
    })

  return { ...page, showVerification, handleSubmit }
}
