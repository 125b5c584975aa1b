import { getApiClient, isRefusal } from '@/api/client'
import { convertToBaseError } from '@/core/errors'
import { useAppRouter } from '@/core/app/stores/router'
import { useAuthStore } from '@/core/app/stores/session'
import { useIsStanding } from '@/core/utils/dom'
import { computed, onBeforeUnmount, onScopeDispose, shallowRef, watch } from 'vue'
import { CustomerAction } from './completion/CustomerAction'
import { useRegistrationCompletionModule } from './completion/registrationCompletion.module'
import { usePinCodeModule } from './pinCode.module'
import { PinCodeStep } from './PinCodeStep'
import { findEntry, type PinEntry } from './steps'
import { usePinCodeDialogs } from './usePinCodeDialogs'
import { usePinCodeExits } from './usePinCodeExits'

/** Runs the steps of the PIN screen. The digits stay here and in the pad, and go with the screen. */
export function usePinCodeFlow(clearPad: () => void) {
  const { state, mutations, actions } = usePinCodeModule()
  const auth = useAuthStore()
  const completion = useRegistrationCompletionModule()
  const exits = usePinCodeExits()
  const { handleClose, handleCloseWithCleanData, closeAfterLogin, openRestorePage } = exits
  const { showDialogOf } = usePinCodeDialogs(exits)

  const createPinFirstCode = shallowRef('')
  const isSending = shallowRef(false)
  const isStanding = useIsStanding()
  /** An answer that comes when the customer has left must not move this flow, nor the next one. */
  const hasLeft = () => !isStanding() || !state.step

  async function handleStep(step: PinCodeStep | null) {
    if (!step) {
      createPinFirstCode.value = ''
      return
    }
    // A new PIN ends any ban.
    if (step === PinCodeStep.CREATE || state.bannedUntil <= Date.now()) mutations.setBannedUntil(0)
    if (state.bannedUntil && step !== PinCodeStep.COUNTDOWN) return mutations.setStep(PinCodeStep.COUNTDOWN)

    void showDialogOf(step)
    if (step === PinCodeStep.SUCCESS_VERIFY) await handleClose()
    if (step === PinCodeStep.CREATE) await lookForMissingFields()
  }

  async function lookForMissingFields() {
    const customerAction = CustomerAction.CreatePinCode
    const areMissing = await completion.actions.fetchIncompleteRegistrationFields({ customerAction })
    if (areMissing && !hasLeft()) mutations.setShowCompleteRegistrationFields(true)
  }

  /** Tells whether the way is free for a new PIN. */
  async function resetPinCode(): Promise<boolean> {
    const { resetToken, isPhoneReset } = state
    if (!resetToken) return true
    try {
      await (isPhoneReset ? actions.resetPinCodePhone(resetToken) : actions.resetPinCodeEmail(resetToken))
      mutations.setResetToken({ value: '' })
      return true
    } catch (error) {
      if (hasLeft()) return false
      const { message } = convertToBaseError(error)
      if (isRefusal(error)) {
        mutations.setResetPinError(message)
        mutations.setStep(PinCodeStep.TOKEN_EXPIRED)
      } else {
        // A lost connection says nothing about the token, which stays for the next try.
        mutations.setError(message)
      }
      return false
    }
  }

  /** Tells whether the digits were accepted. The module shows a refusal by itself: under the pad, or as a countdown. */
  async function enter({ action }: PinEntry, code: string): Promise<boolean> {
    if (action === 'remember') {
      createPinFirstCode.value = code
      return true
    }
    isSending.value = true
    const isSameSession = getApiClient().rememberSession()
    try {
      if (state.step === PinCodeStep.CREATE_CONFIRM && !(await resetPinCode())) return false
      // It would be the PIN of whoever has come since.
      if (!isSameSession()) return false
      await actions[action](code)
      createPinFirstCode.value = ''
      return true
    } catch {
      return false
    } finally {
      isSending.value = false
    }
  }

  async function onSubmit(code: string) {
    const entry = findEntry(state.step)
    if (!entry || !(await enter(entry, code))) return

    if (entry.action === 'login') {
      // The customer's record, which says the same, is still on its way.
      mutations.setPinCodeRequestedAtLogin(true)
      if (isStanding()) await closeAfterLogin()
      return
    }
    if (hasLeft()) return
    if (findEntry(entry.next)) clearPad()
    if (entry.next) mutations.setStep(entry.next)
    else await handleClose()
  }

  async function onCountDownClick(action: 'RESET_PIN_CODE' | 'ENTER_PIN_CODE') {
    if (action === 'RESET_PIN_CODE') return openRestorePage()
    // The step that the ban has interrupted.
    if (state.prevStep) mutations.setStep(state.prevStep)
    else await handleCloseWithCleanData()
  }

  /** After a reload, or on the way back from another page, which may lead from one PIN screen to another. */
  function leaveWhenNobodyAsks() {
    if (!state.step) void handleCloseWithCleanData()
  }
  leaveWhenNobodyAsks()
  onScopeDispose(useAppRouter().afterEach((to, from) => to.name === from.name && leaveWhenNobodyAsks()))

  // Somebody may be in although the answer to the PIN was lost.
  watch(
    () => auth.isLoggedIn,
    (isLoggedIn) => {
      const isIn = isLoggedIn && !auth.isTemporarySession
      if (isIn && !isSending.value && state.step === PinCodeStep.LOGIN) void closeAfterLogin()
    },
  )
  watch(() => state.step, handleStep)
  void handleStep(state.step)
  onBeforeUnmount(() => mutations.setShowCompleteRegistrationFields(false))

  return {
    createPinFirstCode,
    loading: computed(() => state.loading || isSending.value),
    onSubmit,
    onChange: () => mutations.setError(''),
    onForgot: openRestorePage,
    onCountDownClick,
    handleCloseWithCleanData,
  }
}
