import { useAppRouter } from '@/core/app/stores/router'
import { PresetName, useAsk } from '@/core/app/ui-state/dialogs'
import { RouteName } from '@/core/routing'
import { FormFieldsError, isPhoneInputValue, type FormExternalErrors } from '@/core/utils/form'
import { maskPhoneNumber } from '@/core/utils/phone'
import type { FormValues } from '@/forms/engine/schema'
import { useIdentifiedUser } from '@/identification'
import { onBeforeMount, onBeforeUnmount, shallowRef, watch } from 'vue'
import { useRoute } from 'vue-router'
import {
  AMOUNT_FIELD,
  PaymentsFormStep,
  PaymentsProcedureAction,
  readAmount,
  type PaymentsProcedureRequest,
} from '../records'
import { usePaymentsModule } from '../store/payments.module'
import { messageOf } from '../messageOf'

interface Options {
  /** Loads the system that the address names, and shows its form. */
  open: (systemId: string) => Promise<void>
  /** Leaves the page of a customer who may not pay. */
  turnAway: () => unknown
  /** Runs before the store forgets the system. */
  beforeClose?: () => void
}

/** What the pages of a deposit and of a withdrawal have in common. */
export function usePaymentPage({ open, turnAway, beforeClose }: Options) {
  const route = useRoute()
  const router = useAppRouter()
  const ask = useAsk()
  const { state, mutations, actions } = usePaymentsModule()

  const isLoading = shallowRef(true)
  const isPending = shallowRef(false)
  const fieldErrors = shallowRef<FormExternalErrors>()

  const routeName = route.name
  const readSystemId = () => String(route.params['name'] ?? '')

  function close() {
    beforeClose?.()
    actions.clearCurrentPaymentSystem()
  }

  onBeforeMount(() => open(readSystemId()))
  onBeforeUnmount(close)
  async function reopen() {
    close()
    isLoading.value = true
    isPending.value = false
    fieldErrors.value = undefined
    await open(readSystemId())
  }
  // A link from one system to another keeps the page. Putting the open system's own key into the address changes nothing.
  watch(readSystemId, async (systemId) => {
    if (route.name === routeName && systemId !== state.currentPaymentSystem?.paymentSystemId) await reopen()
  })

  // The record of the identification may come after the form.
  watch(useIdentifiedUser().isGamblePrevented, (isPrevented) => {
    const isPaying = isPending.value || state.isPaymentDone || state.redirectUrl
    if (isPrevented && state.currentPaymentSystem && !isLoading.value && !isPaying) turnAway()
  })

  /** A page whose form cannot be had is left. */
  async function showLoadingError(): Promise<void> {
    if (!state.loadingError) return
    const options = { confirmMessage: messageOf(state.loadingError) }
    actions.setLoadingError(null)
    if (await ask({ presetName: PresetName.ALERT_ERROR, options })) await router.push({ name: RouteName.HOME })
  }

  /** Only the end of the payment ends the waiting state, and nothing else is submitted during it. */
  async function whilePending(pay: (isStillOpen: () => boolean) => Promise<void>): Promise<void> {
    if (isPending.value || state.isPaymentDone) return
    const isStillOpen = actions.rememberOpenSystem()
    isPending.value = true
    fieldErrors.value = undefined
    try {
      await pay(isStillOpen)
    } finally {
      if (isStillOpen()) isPending.value = false
    }
  }

  /** Never fails, because a failure may hold card data; it gives that instead. The controller shows what no field can. */
  async function awaitAnswer(submit: Promise<void>): Promise<unknown> {
    const isStillOpen = actions.rememberOpenSystem()
    const failure = await submit.catch((error: unknown) => error)
    if (!isStillOpen()) return undefined
    if (failure instanceof FormFieldsError) fieldErrors.value = failure.customErrors
    void showLoadingError()
    return failure
  }

  /** Also keeps amount and phone for the later steps and the dialog at the end. */
  function prepareSubmitData(formData: FormValues): PaymentsProcedureRequest {
    const amount = formData[AMOUNT_FIELD] ? String(readAmount(formData[AMOUNT_FIELD])) : ''
    const values = amount ? { ...formData, [AMOUNT_FIELD]: amount } : formData
    const phone = Object.values(values).filter(isPhoneInputValue).at(-1)
    if (amount || state.formStep === PaymentsFormStep.INITIAL) actions.setCurrentValue(amount)
    mutations.setEnteredPhoneDuringPayment(
      phone?.prefix && phone.suffix ? maskPhoneNumber({ prefix: phone.prefix, suffix: phone.suffix }) : '',
    )
    return {
      action: PaymentsProcedureAction.SUBMIT,
      payload: {
        ts: Date.now(),
        paymentSystemId: state.currentPaymentSystem?.paymentSystemId ?? '',
        // The server wants the id of the system's first form with every step.
        schemaId: state.currentPaymentSystem?.schemaId ?? '',
        formParams: Object.entries(values).map(([key, value]) => ({ key, value })),
      },
    }
  }

  return {
    isLoading,
    isPending,
    fieldErrors,
    readSystemId,
    reopen,
    showLoadingError,
    whilePending,
    awaitAnswer,
    prepareSubmitData,
  }
}
