import { useI18n } from '@/core/app/i18n'
import { DialogAction, PresetName, useDialogs, type DialogHandle } from '@/core/app/ui-state/dialogs'
import { failureMarkup } from '@/core/app/ui-state/outcome'
import { noop } from '@/core/async'
import { useWhileShown } from '@/core/utils/dom'
import { tellOutcome, useOutcomeTexts, useVisit } from '@/customer/session'
import { ButtonKind, ModalHeight, ModalWidth } from '@/ui-kit/enums'
import { watch } from 'vue'
import { useCustomerHistoryStore } from '../history.store'
import { operationKeyOf, type HistoryListItem, type OperationKey } from '../records'

interface Options {
  /** What the page loads again besides the withdrawal itself. */
  reload?: () => Promise<void>
  /** Changes when the page goes on to another operation. */
  getRecordId?: () => unknown
}

const resultSize = { height: ModalHeight.SMALL_MINUS, fullHeight: true }

/** Asks whether to call a requested withdrawal back, does it, and tells how it went. The question leaves with the page. */
export function useWithdrawalCancel({ reload, getRecordId }: Options): (withdrawal: HistoryListItem) => void {
  const { $t } = useI18n()
  const dialogs = useDialogs()
  const history = useCustomerHistoryStore()
  const rememberVisit = useVisit(getRecordId)
  const underWay = new Set<string>()
  let dialog: DialogHandle | undefined
  useOutcomeTexts()

  function closeDialog(): void {
    if (dialog) dialogs.closeDialog(dialog.id)
  }
  useWhileShown(noop, closeDialog)
  if (getRecordId) watch(getRecordId, closeDialog)

  async function onConfirm(key: OperationKey): Promise<void> {
    const isSameVisit = rememberVisit()
    closeDialog()
    if (underWay.has(key.id)) return
    underWay.add(key.id)
    const telling = {
      showDone: () =>
        dialogs.showDialog({
          presetName: PresetName.ALERT_SUCCESS,
          options: {
            ...resultSize,
            isFullHeightCentered: false,
            title: $t('DUV2_TRANSACTION_HISTORY_CANCELED_PAYMENT'),
            buttons: [{ kind: ButtonKind.BASE, label: $t('DUV2_TRANSACTION_HISTORY_CANCELED_PAYMENT_CLOSE') }],
          },
        }),
      showFailed: (failure: unknown) =>
        dialogs.showDialog({
          presetName: PresetName.ALERT_ERROR,
          options: { ...resultSize, confirmMessage: failureMarkup(failure) },
        }),
      reload: async () => {
        if (isSameVisit()) await reload?.()
      },
    }
    await tellOutcome(() => history.doWithdrawalCancel(key), telling).finally(() => underWay.delete(key.id))
  }

  return (withdrawal) => {
    const key = operationKeyOf(withdrawal)
    if (!key || underWay.has(key.id)) return
    closeDialog()
    dialog = dialogs.showDialog({
      presetName: PresetName.CONFIRM,
      options: {
        title: $t('DUV2_TRANSACTION_HISTORY_CANCEL_PAYMENT'),
        confirmMessage: $t('DUV2_TRANSACTION_HISTORY_CANCEL_PAYMENT_QUESTION'),
        width: ModalWidth.SMALL,
        isCentered: false,
        buttons: [
          { label: $t('DUV2_TRANSACTION_HISTORY_CANCEL_PAYMENT_YES') },
          { label: $t('DUV2_TRANSACTION_HISTORY_CANCEL_PAYMENT_NO') },
        ],
      },
    })
    dialog.subscribe({ [DialogAction.CONFIRM]: () => void onConfirm(key) })
  }
}
