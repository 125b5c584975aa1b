import { VerificationStatus } from '@/api'
import { useAppRouter } from '@/core/app/stores/router'
import { noop } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useCustomerDataStore } from '@/customer/session'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import type { FormValues } from '@/forms/engine/schema'
import { useIdentificationState, useIdentifiedUser } from '@/identification'
import { computed } from 'vue'
import { useDepositBonusStore } from '../deposit-bonus/depositBonus.store'
import { setPreviousPageUrl } from '../navigation/setPreviousPageUrl'
import { isDepositPaymentSystem, PaymentsFormStep } from '../records'
import { usePaymentsModule } from '../store/payments.module'
import { usePaymentPage, type Visit } from './usePaymentPage'

const verifiedEnough: readonly unknown[] = [VerificationStatus.IN_PROCESS, VerificationStatus.SUCCESS]

export function useDepositPage() {
  const router = useAppRouter()
  const customer = useCustomerDataStore()
  const bonuses = useDepositBonusStore()
  const { waitForGettingIdentificationState } = useIdentificationState()
  const { isIdentifiedUser } = useIdentifiedUser()
  const { state, actions } = usePaymentsModule()
  const page = usePaymentPage({ open })

  const showVerification = computed(() => {
    const system = state.currentPaymentSystem
    const isDemanded = isDepositPaymentSystem(system) && Boolean(system.forcedCustomerVerificationRequired)
    return isDemanded && !verifiedEnough.includes(customer.verificationStatus)
  })

  async function open(visit: Visit) {
    useAnalytics().push(MetrikaGoal.Z_OPEN_DEPOSIT_METHOD, { deposits: { openDepositMethod: visit.systemId } })
    setPreviousPageUrl()
    bonuses.setChoosingBonusBeforeDeposit(false)
    void bonuses.getPaymentBonuses()
    // Without them the form only lacks the offer to cancel withdrawals.
    actions.loadWithdrawalStats().catch(noop)

    await actions.loadDepositSystem(visit.systemId)
    if (visit.isOver) return
    const name = state.currentPaymentSystem?.paymentSystemId
    if (name && name !== visit.systemId) {
      const { query } = router.currentRoute.value
      await router.replace({ name: RouteName.DEPOSITS_DETAILS, params: { name }, query })
    }
    await waitForGettingIdentificationState()
    if (visit.isOver) return
    if (!isIdentifiedUser.value) return router.back()

    if (state.loadingError) void page.showLoadingError()
    else if (!state.currentPaymentSystem) await router.replace({ name: RouteName.DEPOSITS })
    page.isLoading.value = false
  }

  const handleSubmit = (values: FormValues) =>
    page.whilePending(async (visit) => {
      if (state.formStep === PaymentsFormStep.INITIAL) {
        useAnalytics().push(MetrikaGoal.Z_CLICK_DEPOSIT, { deposits: { clickDeposit: router.getParam('name') } })
      }
      await page.awaitAnswer(actions.submitDeposit(page.prepareSubmitData(values)), visit)
    })

  return { ...page, showVerification, handleSubmit }
}
