/*
 * Sends a new password with the hash of a declined device, shows the success for some seconds and
 * then calls onDone. A form hands its output to submit and reads isPending and customErrors back.
 * A refusal ends either as an error at the password field or as a general warning, depending on
 * its code.
 */
import { useI18n } from '@/core/app/i18n'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { PresetName, useAsk, useDialogs } from '@/core/app/ui-state/dialogs'
import { Timer } from '@/core/async'
import { useIsStanding } from '@/core/utils/dom'
import type { FormExternalErrors } from '@/core/utils/form'
import type { FormOutput } from '@/forms/engine/schema'
import { shallowReadonly, shallowRef } from 'vue'
import { codeOf, useLoginWarnings } from '../login/loginErrors'
import { useUserStore } from '../user/user.store'

/** For how many seconds the success is shown, unless the site's settings say otherwise. */
const DEFAULT_RESTART_TIME = 5

/** Sets the new password of a customer who has declined a device. */
export function useNewPassword(hash: string, onDone: () => void) {
  const { $t } = useI18n()
  const { closeDialog } = useDialogs()
  const ask = useAsk()
  const { messageOf, warn } = useLoginWarnings()

  const isStanding = useIsStanding()
  const isPending = shallowRef(false)
  const customErrors = shallowRef<FormExternalErrors>({})

  async function showSuccess() {
    // A setting that is missing or 0 gives 5, so the customer reads 5 in the message and the timer
    // runs 5000 ms.
    const countdown = useSiteConfigStore().untrustedDevicePasswordResetRedirectTimer || DEFAULT_RESTART_TIME
    const id = 'NewPassword'
    const timer = Timer.setTimeout(() => closeDialog(id), countdown * 1000)
    await ask({
      id,
      presetName: PresetName.ALERT_SUCCESS,
      options: {
        title: $t('DUV2_PROFILE_UPDATE_PASSWORD'),
        confirmMessage: $t('DUV2_DEVICE_RECOVER_SUCCESS', { time: String(countdown) }),
        buttons: [{ label: $t('DUV2_ACCESS_DENIED_ERROR_BUTTON') }],
      },
    })
    // When the customer closes the dialog before the time is up, a timer left running could close
    // a later dialog of the same id.
    Timer.clearTimeout(timer)
    if (isStanding()) onDone()
  }

  function showFailure(error: unknown, password: string) {
    if (codeOf(error) === 'PASSWORDS_SAME') {
      customErrors.value = { password: [{ message: $t('DUV2_DEVICE_RECOVER_PASSWORDS_SAME'), value: password }] }
    } else if (messageOf(error)) warn(messageOf(error))
  }

  async function submit(output: FormOutput): Promise<void> {
    if (output.errors || output.customErrors) return
    const password = String(output.formData['password'])
    isPending.value = true
    try {
      await useUserStore().markDeviceUntrusted({ hash, password })
      // Not awaited, so that isPending falls once the server has answered and not when the dialog
      // is closed.
      if (isStanding()) void showSuccess()
    } catch (error) {
      showFailure(error, password)
    } finally {
      isPending.value = false
    }
  }

  return { isPending: shallowReadonly(isPending), customErrors: shallowReadonly(customErrors), submit }
}
