import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { askAnywhere, PresetName } from '@/core/app/ui-state/dialogs'
import { RouteName } from '@/core/routing'
import { mayBeDone, PinCodeStep, usePinCodeScreen } from '@/customer/session'
import type { FormValues } from '@/forms/engine/schema'
import { useCustomerVerification, useIdentificationState } from '@/identification'
import { nextTick, shallowRef } from 'vue'
import { usePermission } from '../navigation/usePermission'
import { AMOUNT_FIELD, PaymentsFormStep, PaymentsProcedureStatus, type PaymentsProcedureRequest } from '../records'
import { usePaymentsModule } from '../store/payments.module'
import { isPinCodeNeeded } from '../store/submitActions'
import { usePaymentPage } from './usePaymentPage'
import { useWithdrawalQuestions } from './useWithdrawalQuestions'

/**
 * tap ──▶ fee ──▶ offer of a PIN ──▶ send ──▶ answer
 *                       │            │  ▲
 *                       ▼            ▼  │
 *                       PIN screens ──▶ this page anew
 */
export function useWithdrawalPage() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const openPinCodeScreen = usePinCodeScreen()
  const isPermitted = usePermission()
  const { isAccountVerificationRequired } = useCustomerVerification()
  const { isStateAnswered, showIdentificationStatusModal } = useIdentificationState()
  const { state, mutations, actions } = usePaymentsModule()
  const { confirmCompanyFee, offerPinCode } = useWithdrawalQuestions()
  const page = usePaymentPage({ open, turnAway, beforeClose: cancelUnfinished })

  /** Of the withdrawal that has waited for the PIN: the form shows what is sent. */
  const enteredValues = shallowRef<FormValues>()

  async function leaveForList() {
    await router.replace({ name: RouteName.WITHDRAWALS })
  }

  /** The list shows its systems to everybody, and so does not say why the customer is sent back to it. */
  async function turnAway() {
    await leaveForList()
    if (isStateAnswered.value) return showIdentificationStatusModal()
    // An identified customer may be here, too, when both their records are late.
    const options = { confirmMessage: $t('DUV2_ERROR_GENERAL_ALERT') }
    void askAnywhere({ presetName: PresetName.ALERT_ERROR, options })
  }

  /** A request of a later step has no amount of its own. */
  const readValues = ({ payload }: PaymentsProcedureRequest): FormValues => ({
    [AMOUNT_FIELD]: state.currentValue,
    ...Object.fromEntries(payload.formParams.map(({ key, value }) => [key, value])),
  })

  async function open(systemId: string) {
    // Taken at once: whatever happens from here on, no later page finds it.
    const waiting = state.submitData
    mutations.setSubmitData(null)
    enteredValues.value = waiting ? readValues(waiting) : {}

    const opening = actions.loadWithdrawalSystem(systemId)
    const isStillOpen = actions.rememberOpenSystem()
    const isOpen = await openForm(opening, isStillOpen)
    if (!waiting) return
    if (!isOpen) return actions.dropHeldWithdrawal(waiting)
    await page.whilePending(async () => {
      // The controller must be there to hear the answer.
      await nextTick()
      await send(waiting, isStillOpen)
    })
  }

  async function openForm(opening: Promise<void>, isStillOpen: () => boolean): Promise<boolean> {
    await opening
    const mayPay = isStillOpen() && (await isPermitted())
    if (!isStillOpen()) return false
    if (mayPay && state.loadingError) {
      page.isLoading.value = false
      void page.showLoadingError()
      return false
    }
    if (!mayPay || !state.currentPaymentSystem || isAccountVerificationRequired.value) {
      await (mayPay ? leaveForList() : turnAway())
      return false
    }
    page.isLoading.value = false
    return true
  }

  async function send(request: PaymentsProcedureRequest, isStillOpen: () => boolean) {
    if (!isStillOpen()) return
    const failure = await page.awaitAnswer(actions.submitWithdrawal(request))
    if (!isPinCodeNeeded(failure)) return
    // An earlier try may have completed the withdrawal. Then nobody takes it back when the PIN screens are left.
    await goToPinScreens(mayBeDone(failure) ? { ...request, cancel: null } : request)
  }

  async function goToPinScreens(request: PaymentsProcedureRequest, step?: PinCodeStep) {
    // Not every system has an identifier of its own.
    const name = request.payload.paymentSystemId || page.readSystemId()
    actions.holdWithdrawal(request, name)
    await openPinCodeScreen({ step, returnTo: { name: RouteName.WITHDRAWALS_DETAILS, params: { name } } })
  }

  const handleSubmit = (values: FormValues) =>
    page.whilePending(async (isStillOpen) => {
      const request = page.prepareSubmitData(values)
      const isFirstForm = state.formStep === PaymentsFormStep.INITIAL
      if (isFirstForm && !(await confirmCompanyFee(request.payload, isStillOpen))) return
      const choice = await offerPinCode(isStillOpen)
      if (choice === 'send') await send(request, isStillOpen)
      if (choice === 'create' && isStillOpen()) await goToPinScreens(request, PinCodeStep.CREATE)
    })

  /** Not while the withdrawal goes on: at the provider, on the PIN screens, or in a request that may complete it. */
  function cancelUnfinished() {
    const { redirectUrl, submitData, paymentsProcedureStatus } = state
    const goesOn = redirectUrl || submitData || paymentsProcedureStatus.status === PaymentsProcedureStatus.LOADING
    if (!goesOn) void actions.cancelUnfinishedWithdrawal()
  }

  return { ...page, enteredValues, handleSubmit }
}
