import { useI18n } from '@/core/app/i18n'
import { PresetName, useDialogs, type DialogHandle } from '@/core/app/ui-state/dialogs'

/** For customers who have left the page whose own window would tell them of their bonus. */
export function showWithdrawn(money: string): DialogHandle {
  const options = { title: useI18n().$t('DUV2_BONUS_OUTPUT_SUCCESS'), confirmMessage: money }
  return useDialogs().showDialog({ presetName: PresetName.ALERT_SUCCESS, options })
}
