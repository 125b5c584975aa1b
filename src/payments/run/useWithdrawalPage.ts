import { useAppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { mayBeDone, PinCodeStep } from '@/customer/session'
import { usePinCodeModule } from '@/customer/session/pin/pinCode.module'
import type { FormValues } from '@/forms/engine/schema'
import { useCustomerVerification } from '@/identification'
import { nextTick, shallowRef } from 'vue'
import { usePermission } from '../navigation/usePermission'
import { AMOUNT_FIELD, PaymentsFormStep, PaymentsProcedureStatus, type PaymentsProcedureRequest } from '../records'
import { usePaymentsModule } from '../store/payments.module'
import { isPinCodeNeeded } from '../store/submitActions'
import { usePaymentPage, type Visit } from './usePaymentPage'
import { useWithdrawalQuestions } from './useWithdrawalQuestions'

/**
 * tap ──▶ fee ──▶ offer of a PIN ──▶ send ──▶ answer
 *                       │            │  ▲
 *                       ▼            ▼  │
 *                       PIN screens ──▶ this page anew
 */
export function useWithdrawalPage() {
  const router = useAppRouter()
  const pinCode = usePinCodeModule()
  const isPermitted = usePermission()
  const { isAccountVerificationRequired } = useCustomerVerification()
  const { state, mutations, actions } = usePaymentsModule()
  const { confirmCompanyFee, offerPinCode } = useWithdrawalQuestions()
  const page = usePaymentPage({ open, turnAway: leaveForList, beforeClose: cancelUnfinished })

  /** Of the withdrawal that has waited for the PIN: the form shows what is sent. */
  const enteredValues = shallowRef<FormValues>()

  async function leaveForList() {
    await router.replace({ name: RouteName.WITHDRAWALS })
  }

  /** A request of a later step has no amount of its own. */
  const readValues = ({ payload }: PaymentsProcedureRequest): FormValues => ({
    [AMOUNT_FIELD]: state.currentValue,
    ...Object.fromEntries(payload.formParams.map(({ key, value }) => [key, value])),
  })

  async function open(visit: Visit) {
    // Taken at once: whatever happens from here on, no later page finds it.
    const waiting = state.submitData
    mutations.setSubmitData(null)
    enteredValues.value = waiting ? readValues(waiting) : {}

    const isOpen = await openForm(visit)
    if (!waiting) return
    if (!isOpen) return actions.dropHeldWithdrawal(waiting)
    await page.whilePending(async () => {
      // The controller must be there to hear the answer.
      await nextTick()
      await send(waiting, visit)
    })
  }

  async function openForm(visit: Visit): Promise<boolean> {
    await actions.loadWithdrawalSystem(visit.systemId)
    const mayPay = !visit.isOver && (await isPermitted())
    if (visit.isOver) return false
    if (mayPay && state.loadingError) {
      page.isLoading.value = false
      void page.showLoadingError()
      return false
    }
    if (!mayPay || !state.currentPaymentSystem || isAccountVerificationRequired.value) {
      await leaveForList()
      return false
    }
    page.isLoading.value = false
    return true
  }

  async function send(request: PaymentsProcedureRequest, visit: Visit) {
    if (visit.isOver) return
    const failure = await page.awaitAnswer(actions.submitWithdrawal(request), visit)
    if (!isPinCodeNeeded(failure)) return
    // An earlier try may have completed the withdrawal. Then nobody takes it back when the PIN screens are left.
    await goToPinScreens(mayBeDone(failure) ? { ...request, cancel: null } : request, visit)
  }

  async function goToPinScreens(request: PaymentsProcedureRequest, { systemId }: Visit) {
    const name = request.payload.paymentSystemId || systemId
    actions.holdWithdrawal(request, name)
    pinCode.mutations.setRouteFrom({ name: RouteName.WITHDRAWALS_DETAILS, params: { name } })
    try {
      await router.replace({ name: RouteName.PIN_CODE_PROFILE })
    } finally {
      // The screens did not open, so they will never say that they were left.
      if (router.getName() !== RouteName.PIN_CODE_PROFILE) pinCode.actions.abandon()
    }
  }

  const handleSubmit = (values: FormValues) =>
    page.whilePending(async (visit) => {
      const request = page.prepareSubmitData(values)
      if (state.formStep === PaymentsFormStep.INITIAL && !(await confirmCompanyFee(request.payload, visit))) return
      const choice = await offerPinCode(visit)
      if (choice === 'send') await send(request, visit)
      if (choice === 'create' && !visit.isOver) {
        pinCode.mutations.setStep(PinCodeStep.CREATE)
        await goToPinScreens(request, visit)
      }
    })

  /** Not while the withdrawal goes on: at the provider, on the PIN screens, or in a request that may complete it. */
  function cancelUnfinished() {
    const { redirectUrl, submitData, paymentsProcedureStatus } = state
    const goesOn = redirectUrl || submitData || paymentsProcedureStatus.status === PaymentsProcedureStatus.LOADING
    if (!goesOn) void actions.cancelUnfinishedWithdrawal()
  }

  return { ...page, enteredValues, handleSubmit }
}
