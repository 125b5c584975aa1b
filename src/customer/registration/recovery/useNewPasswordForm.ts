/*
 * Submits the new password on the road the recovery state names, then shows the outcome and leaves
 * the page. Success opens a dialog and starts a timer, and whichever ends first leads away. A
 * failure normally goes to the caller as an error, but a refusal that follows a lost answer opens
 * a dialog offering the login, since the earlier try may have worked.
 */
import { LoginType } from '@/api'
import { getWriteOutcome, WriteOutcome } from '@/api/client'
import { useEarlyTexts } from '@/core/app/composables/useEarlyTexts'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { DialogAction, PresetName, useAsk, useConfirm, useDialogs } from '@/core/app/ui-state/dialogs'
import { Timer } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useIsStanding } from '@/core/utils/dom'
import type { FormOutput } from '@/forms/engine/schema'
import { onScopeDispose, shallowReadonly, shallowRef } from 'vue'
import { useRestorePasswordModule } from './restorePassword.module'

const SUCCESS_SHOWN_FOR = 5_000
const MAYBE_SAVED_TEXT = 'DUV2_RESTORE_PASSWORD_OUTCOME_UNKNOWN'

/** Sends the new password, and leads on to the login. */
export function useNewPasswordForm() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const { closeAllDialogs } = useDialogs()
  const ask = useAsk()
  const confirm = useConfirm()
  const { getters, actions } = useRestorePasswordModule()

  const isStanding = useIsStanding()
  const isPending = shallowRef(false)
  let timer = 0
  /** The answer to an earlier try was lost, so its password may hold, and the code or link be used up. */
  let isMaybeSaved = false
  useEarlyTexts(MAYBE_SAVED_TEXT)

  async function leaveFor(name: RouteName) {
    // Stops the pending move to the login, which would otherwise pull the customer away from the
    // page chosen in the dialog.
    Timer.clearTimeout(timer)
    // In place of this page, whose address holds the link's token.
    await router.replace({ name })
  }

  async function showSuccess() {
    timer = Timer.setTimeout(() => {
      closeAllDialogs()
      void leaveFor(RouteName.LOGIN)
    }, SUCCESS_SHOWN_FOR)
    const answer = await ask({
      presetName: PresetName.ALERT_SUCCESS,
      options: {
        title: $t('DUV2_RESTORE_PASSWORD_SUCCESS'),
        confirmMessage: $t('DUV2_RESTORE_PASSWORD_SUCCESS_DESCRIPTION'),
        buttons: [{ action: DialogAction.CONFIRM, label: $t('DUV2_DO_LOGIN') }],
      },
    })
    // Any answer other than the confirm button leads to the home page; without an answer the timer
    // does the leaving.
    if (answer) await leaveFor(answer === DialogAction.CONFIRM ? RouteName.LOGIN : RouteName.HOME)
  }

  async function showMaybeSaved() {
    const isConfirmed = await confirm({
      title: $t('JS_CAPTION_ATTENTION'),
      confirmMessage: $t(MAYBE_SAVED_TEXT),
      buttons: [{ label: $t('DUV2_DO_LOGIN') }, { label: $t('DUV2_CLOSE') }],
    })
    if (isConfirmed) await leaveFor(RouteName.LOGIN)
  }

  async function submit(output: FormOutput): Promise<void> {
    const road = getters.restorePasswordLastStepType
    if (output.errors || !road) return
    isPending.value = true
    try {
      if (road === LoginType.PHONE) await actions.doRestorePasswordByPhone(output)
      else await actions.doRestorePasswordByEmail(output)
      // Not awaited, so isPending falls back to false while the dialog is still open.
      if (isStanding()) void showSuccess()
    } catch (error) {
      const isRefused = getWriteOutcome(error) === WriteOutcome.NOT_CARRIED_OUT
      if (!isRefused) isMaybeSaved = true
      // If the first try is lost, the flag is set and the error thrown. If the second is then
      // refused, the dialog appears instead. A refusal with no lost try before it is simply
      // thrown.
      if (!isRefused || !isMaybeSaved || !isStanding()) throw error
      void showMaybeSaved()
    } finally {
      isPending.value = false
    }
  }

  // Keeps the timer from navigating after the page has gone.
  onScopeDispose(() => Timer.clearTimeout(timer))

  return { isPending: shallowReadonly(isPending), submit }
}
