import { LoginType } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { DialogAction, PresetName, useDialogs } from '@/core/app/ui-state/dialogs'
import { Timer } from '@/core/async'
import { RouteName } from '@/core/routing'
import { whenHistoryRests } from '@/customer/session'
import type { FormOutput } from '@/forms/engine/schema'
import { onScopeDispose, shallowReadonly, shallowRef } from 'vue'
import { useRestorePasswordModule } from './restorePassword.module'

const SUCCESS_SHOWN_FOR = 5_000

/** Sends the new password, and leads on to the login. */
export function useNewPasswordForm() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const { showDialog, closeDialog, closeAllDialogs } = useDialogs()
  const { getters, actions } = useRestorePasswordModule()

  const isPending = shallowRef(false)
  let dialogId = ''
  let timer = 0
  let isClosed = false

  async function leaveFor(name: RouteName) {
    Timer.clearTimeout(timer)
    await whenHistoryRests(router)
    // In place of this page, whose address holds the link's token.
    await router.replace({ name })
  }

  function showSuccess() {
    timer = Timer.setTimeout(() => {
      closeAllDialogs()
      void leaveFor(RouteName.LOGIN)
    }, SUCCESS_SHOWN_FOR)
    const dialog = showDialog({
      presetName: PresetName.ALERT_SUCCESS,
      options: {
        title: $t('DUV2_RESTORE_PASSWORD_SUCCESS'),
        confirmMessage: $t('DUV2_RESTORE_PASSWORD_SUCCESS_DESCRIPTION'),
        buttons: [{ action: DialogAction.CONFIRM, label: $t('DUV2_DO_LOGIN') }],
      },
    })
    dialogId = dialog.id
    dialog.subscribe({
      [DialogAction.CONFIRM]: () => leaveFor(RouteName.LOGIN),
      [DialogAction.MODAL_CLOSE]: () => leaveFor(RouteName.HOME),
    })
  }

  async function submit(output: FormOutput): Promise<void> {
    const road = getters.restorePasswordLastStepType
    if (output.errors || !road) return
    isPending.value = true
    try {
      if (road === LoginType.PHONE) await actions.doRestorePasswordByPhone(output)
      else await actions.doRestorePasswordByEmail(output)
      if (!isClosed) showSuccess()
    } finally {
      isPending.value = false
    }
  }

  onScopeDispose(() => {
    isClosed = true
    Timer.clearTimeout(timer)
    closeDialog(dialogId)
  })

  return { isPending: shallowReadonly(isPending), submit }
}
