import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { PresetName, useAsk, type DialogOptions } from '@/core/app/ui-state/dialogs'
import { ModalWidth } from '@/ui-kit/enums'

/** What the support forms tell the customer, as long as their page stands. */
export function useSendingOutcome() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const ask = useAsk()

  /** Leads back to the previous page once the dialog has been answered. */
  async function tellSent(options: DialogOptions, beforeLeaving?: () => void): Promise<void> {
    if (!(await ask({ presetName: PresetName.ALERT_SUCCESS, options }))) return
    beforeLeaving?.()
    router.back()
  }

  async function tellNotSent(): Promise<void> {
    await ask({
      presetName: PresetName.ALERT_WARNING,
      options: {
        title: $t('JS_CAPTION_ATTENTION'),
        confirmMessage: $t('DUV2_USER_FEEDBACK_IS_NOT_SENT'),
        width: ModalWidth.DEFAULT,
      },
    })
  }

  return { tellSent, tellNotSent }
}
