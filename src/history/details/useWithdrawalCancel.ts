import { GqlApiAccessDeniedError } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import {
  DialogAction,
  PresetName,
  useDialogs,
  type DialogHandle,
  type DialogRequest,
} from '@/core/app/ui-state/dialogs'
import { failureMarkup, reloadQuietly } from '@/core/app/ui-state/outcome'
import { noop } from '@/core/async'
import { useWhileShown } from '@/core/utils/dom'
import { useVisit } from '@/customer/session'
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

/** Asks whether to call a requested withdrawal back, does it, and tells how it went. The dialogs leave with the page. */
export function useWithdrawalCancel({ reload, getRecordId }: Options): (withdrawal: HistoryListItem) => void {
  const { $t } = useI18n()
  const dialogs = useDialogs()
  const history = useCustomerHistoryStore()
  const rememberVisit = useVisit(getRecordId)
  const underWay = new Set<string>()
  let dialog: DialogHandle | undefined

  function closeDialog(): void {
    if (dialog) dialogs.closeDialog(dialog.id)
  }
  useWhileShown(noop, closeDialog)
  if (getRecordId) watch(getRecordId, closeDialog)

  async function cancel(key: OperationKey, isSameVisit: () => boolean): Promise<DialogRequest> {
    try {
      await history.doWithdrawalCancel(key)
    } catch (error) {
      if (error instanceof GqlApiAccessDeniedError) throw error
      return { presetName: PresetName.ALERT_ERROR, options: { ...resultSize, confirmMessage: failureMarkup(error) } }
    }
    if (reload && isSameVisit()) await reloadQuietly(reload())
    return {
      presetName: PresetName.ALERT_SUCCESS,
      options: {
        ...resultSize,
        isFullHeightCentered: false,
        title: $t('DUV2_TRANSACTION_HISTORY_CANCELED_PAYMENT'),
        buttons: [{ kind: ButtonKind.BASE, label: $t('DUV2_TRANSACTION_HISTORY_CANCELED_PAYMENT_CLOSE') }],
      },
    }
  }

  async function onConfirm(key: OperationKey): Promise<void> {
    const isSameVisit = rememberVisit()
    closeDialog()
    if (underWay.has(key.id)) return
    underWay.add(key.id)
    const result = await cancel(key, isSameVisit).finally(() => underWay.delete(key.id))
    if (isSameVisit()) dialog = dialogs.showDialog(result)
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
