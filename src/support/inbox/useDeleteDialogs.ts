/*
 * Asks the customer before messages are deleted and afterwards tells how many deletions failed,
 * both through the application's shared dialogs.
 */
import { useI18n, usePluralText } from '@/core/app/i18n'
import { PresetName, useConfirm, useDialogs } from '@/core/app/ui-state/dialogs'

/** The question before a deletion and the word about its failure. */
export function useDeleteDialogs() {
  const { $t } = useI18n()
  const getPluralText = usePluralText()
  const { showDialog } = useDialogs()
  const confirm = useConfirm()

  // Only the buttons are fixed; the caller words the question to suit one message or several.
  const confirmDeletion = (question: { title: string; confirmMessage: string }): Promise<boolean> =>
    confirm({
      ...question,
      buttons: [
        { label: $t('DUV2_MODAL_DELETE_BUTTON_CUSTOMER_NOTIFICATION') },
        { label: $t('DUV2_MODAL_CANCEL_BUTTON_CUSTOMER_NOTIFICATION') },
      ],
    })

  // Can be called after every deletion, as a count of 0 shows nothing. Otherwise the count selects
  // the plural form of the text.
  function reportFailures(count: number) {
    if (count === 0) return
    const confirmMessage = getPluralText('DUV2_MODAL_MSG_DELETE_ERROR_CUSTOMER_NOTIFICATION', count)
    showDialog({ presetName: PresetName.ALERT_ERROR, options: { confirmMessage } })
  }

  return { confirmDeletion, reportFailures }
}
