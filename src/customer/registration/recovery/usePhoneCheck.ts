import { PhoneCodeMethod } from '@/api'
import { isRefusal } from '@/api/client'
import { useAppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { PinCodeStep, useNavigationFailure } from '@/customer/session'
import { usePinCodeModule } from '@/customer/session/pin/pinCode.module'
import type { FormOutput } from '@/forms/engine/schema'
import { computed, type Ref } from 'vue'
import { useRestorePasswordModule } from './restorePassword.module'
import { useRecoveryRequest } from './useRecoveryRequest'

/** What becomes of the code that was sent to the phone. */
export interface PhoneCheck {
  isLoading: Readonly<Ref<boolean>>
  check(output: FormOutput): Promise<void>
  /** Says whether a new code went out. */
  resend(method?: PhoneCodeMethod): Promise<boolean>
}

export function usePasswordPhoneCheck(onWrongCode: () => void): PhoneCheck {
  const router = useAppRouter()
  const { state, mutations, actions } = useRestorePasswordModule()
  const checking = useRecoveryRequest()
  const resending = useRecoveryRequest()
  const hasLeavingFailed = useNavigationFailure()
  /** Also once the code was accepted, while the next page is loaded. */
  const isLoading = computed(
    () => checking.isPending.value || (state.verifiedPhone !== null && !hasLeavingFailed.value),
  )

  async function check({ formData }: FormOutput) {
    if (isLoading.value) return
    try {
      // A second time the code would be refused.
      const isAccepted =
        state.verifiedPhone !== null ||
        (await checking.send(
          (captchaAnswer) => actions.checkRestorePasswordSms({ formData: { ...formData, captchaAnswer } }),
          { undo: () => mutations.setVerifiedPhone(null) },
        ))
      if (isAccepted) await router.push({ name: RouteName.RESTORE_PASSWORD_ENTER_NEW_ONE })
    } catch (error) {
      // A lost connection is no wrong code, and costs no attempt.
      if (!isRefusal(error)) throw error
      onWrongCode()
    }
  }

  const resend = (method?: PhoneCodeMethod) =>
    resending.send((captchaAnswer) => actions.resendRestorePasswordSms({ method, captchaAnswer }), {
      undo: () => mutations.clearCurrentRestoreData(),
    })

  return { isLoading, check, resend }
}

/** The server sees this code only later, when the new PIN has been entered twice. */
export function usePinPhoneCheck(isInProfile: boolean, onHandedOn: () => void): PhoneCheck {
  const router = useAppRouter()
  const { actions } = useRestorePasswordModule()
  const pinCode = usePinCodeModule()
  const checking = useRecoveryRequest()
  const resending = useRecoveryRequest()

  async function check({ formData }: FormOutput) {
    await checking.send(async () => {
      pinCode.mutations.setResetToken({ value: String(formData['sms']), isPhoneReset: true })
      pinCode.mutations.setStep(PinCodeStep.CREATE)
      // At a login there is no way back to here: the page is for customers, and the login still waits.
      await (isInProfile
        ? router.push({ name: RouteName.PIN_CODE_PROFILE })
        : router.replace({ name: RouteName.PIN_CODE }))
      onHandedOn()
    })
  }

  const resend = (method: PhoneCodeMethod = PhoneCodeMethod.SMS) =>
    resending.send(async () => {
      await pinCode.actions.sendRestorePinTokenPhone(method)
      actions.noteCodeSent(method)
    })

  return { isLoading: checking.isPending, check, resend }
}
