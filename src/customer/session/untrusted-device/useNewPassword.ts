import { useI18n } from '@/core/app/i18n'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { DialogAction, PresetName, useDialogs } from '@/core/app/ui-state/dialogs'
import { Timer } from '@/core/async'
import { useIsStanding } from '@/core/utils/dom'
import type { FormExternalErrors } from '@/core/utils/form'
import type { FormOutput } from '@/forms/engine/schema'
import { onScopeDispose, shallowReadonly, shallowRef } from 'vue'
import { codeOf, useLoginWarnings } from '../login/loginErrors'
import { useUserStore } from '../user/user.store'

/** For how many seconds the success is shown, unless the site's settings say otherwise. */
const DEFAULT_RESTART_TIME = 5

/** Sets the new password of a customer who has declined a device. */
export function useNewPassword(hash: string, onDone: () => void) {
  const { $t } = useI18n()
  const { showDialog, closeDialog } = useDialogs()
  const { messageOf, warn } = useLoginWarnings()

  const isStanding = useIsStanding()
  const isPending = shallowRef(false)
  const customErrors = shallowRef<FormExternalErrors>({})
  let notice: { id: string; timer: number } | undefined

  function endNotice() {
    if (!notice) return
    Timer.clearTimeout(notice.timer)
    closeDialog(notice.id)
  }

  function finish() {
    endNotice()
    onDone()
  }

  function showSuccess() {
    const countdown = useSiteConfigStore().untrustedDevicePasswordResetRedirectTimer || DEFAULT_RESTART_TIME
    const { id, subscribe } = showDialog({
      presetName: PresetName.ALERT_SUCCESS,
      options: {
        title: $t('DUV2_PROFILE_UPDATE_PASSWORD'),
        confirmMessage: $t('DUV2_DEVICE_RECOVER_SUCCESS', { time: String(countdown) }),
        buttons: [{ label: $t('DUV2_ACCESS_DENIED_ERROR_BUTTON') }],
      },
    })
    subscribe({ [DialogAction.MODAL_CLOSE]: finish })
    notice = { id, timer: Timer.setTimeout(finish, countdown * 1000) }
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
      if (isStanding()) showSuccess()
    } catch (error) {
      showFailure(error, password)
    } finally {
      isPending.value = false
    }
  }

  onScopeDispose(endNotice)

  return { isPending: shallowReadonly(isPending), customErrors: shallowReadonly(customErrors), submit }
}
