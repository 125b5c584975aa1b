import { ApiRequestAbortedError, GqlApiAccessDeniedError, GqlApiServiceError } from '@/api/client'
import { noop } from '@/core/async'
import { convertToBaseError } from '@/core/errors'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { askAnywhere, DialogPriority, PresetName } from '@/core/app/ui-state/dialogs'
import { useGlobalErrorHandler } from '@/core/app/ui-state/error-handler'
import { nextTick, shallowReadonly, shallowRef, watch, type Ref } from 'vue'
import { useUserStore } from '../user/user.store'
import { useTwoFactorAuthenticationModule } from './twoFactorAuthentication.module'

interface CodeForm {
  reset: () => void
  focus: () => void
}

/** Sends what a page with a code form asks for, and tells the customer when it has failed. */
export function useTfaRequests(form: Readonly<Ref<CodeForm | null>>) {
  const { $t } = useI18n()
  const { handleError } = useGlobalErrorHandler(useAppRouter())
  const { state } = useTwoFactorAuthenticationModule()
  const user = useUserStore()
  const isPending = shallowRef(false)

  async function showErrorDialog(error: unknown) {
    if (error instanceof GqlApiAccessDeniedError) return handleError(error)
    // The record that is reloaded meanwhile may put another step in the place of this one.
    await askAnywhere({
      presetName: PresetName.ALERT_WARNING,
      options: {
        priority: DialogPriority.error,
        title: $t('JS_CAPTION_ATTENTION'),
        confirmMessage: convertToBaseError(error).message,
      },
    })
    form.value?.reset()
    await nextTick()
    form.value?.focus()
  }

  watch(() => state.g2svError, showErrorDialog)

  /** Never fails. */
  async function attempt(request: Promise<void>): Promise<void> {
    try {
      await request
    } catch (error) {
      // Refusals come through the module; a logout drops the requests under way.
      if (error instanceof GqlApiServiceError || error instanceof ApiRequestAbortedError) return
      // Only the answer may have been lost: the record tells whether the second factor is on.
      user.loadCustomerData(true).catch(noop)
      void showErrorDialog(error)
    }
  }

  /** A code counts once, so the form is locked while one is on its way. */
  async function sendCode(send: () => Promise<void>): Promise<void> {
    if (isPending.value) return
    isPending.value = true
    await attempt(send())
    isPending.value = false
  }

  return { isPending: shallowReadonly(isPending), attempt, sendCode }
}
