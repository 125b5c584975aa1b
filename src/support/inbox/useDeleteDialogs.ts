import { useI18n, usePluralText } from '@/core/app/i18n'
import { DialogAction, PresetName, usePageDialog } from '@/core/app/ui-state/dialogs'

/** The question before a deletion and the word about its failure. An open one goes with the page. */
export function useDeleteDialogs() {
  const { $t } = useI18n()
  const getPluralText = usePluralText()
  const showPageDialog = usePageDialog()

  function askToDelete(question: { title: string; confirmMessage: string }, onConfirm: () => Promise<void>) {
    const buttons = [
      { label: $t('DUV2_MODAL_DELETE_BUTTON_CUSTOMER_NOTIFICATION') },
      { label: $t('DUV2_MODAL_CANCEL_BUTTON_CUSTOMER_NOTIFICATION') },
    ]
    const { subscribe } = showPageDialog({ presetName: PresetName.CONFIRM, options: { ...question, buttons } })
    subscribe({ [DialogAction.CONFIRM]: () => void onConfirm() })
  }

  function reportFailures(count: number) {
    if (count === 0) return
    const confirmMessage = getPluralText('DUV2_MODAL_MSG_DELETE_ERROR_CUSTOMER_NOTIFICATION', count)
    showPageDialog({ presetName: PresetName.ALERT_ERROR, options: { confirmMessage } })
  }

  return { askToDelete, reportFailures }
}
