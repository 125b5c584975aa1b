/*
 * Leads a withdrawal through its cancelling: question, request, message about the outcome and
 * reload. The returned function asks, and only a confirmed answer goes on to `cancel`, which
 * leaves the request to the history store and the telling to `tellOutcome`. A set of ids under way
 * keeps a second request for the same withdrawal from starting beside the first.
 */
import { useI18n } from '@/core/app/i18n'
import { DialogAction, PresetName, useAsk, useDialogs } from '@/core/app/ui-state/dialogs'
import { failureMarkup } from '@/core/app/ui-state/outcome'
import { tellOutcome, useFormatMoney, useOutcomeTexts, useVisit } from '@/customer/session'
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

/**
 * Asking and closing share this id, which is how a question can be taken away from outside.
 */
const questionId = 'WithdrawalCancel'
const resultSize = { height: ModalHeight.SMALL_MINUS, fullHeight: true }

/** Asks whether to call a requested withdrawal back, does it, and tells how it went. The question leaves with the page. */
export function useWithdrawalCancel({ reload, getRecordId }: Options): (withdrawal: HistoryListItem) => Promise<void> {
  const { $t } = useI18n()
  const formatMoney = useFormatMoney()
  const ask = useAsk()
  const { showDialog, closeDialog } = useDialogs()
  const history = useCustomerHistoryStore()
  const rememberVisit = useVisit(getRecordId)
  // Belongs to one use of the composable, and holds ids from the confirmation until the outcome
  // has been told.
  const underWay = new Set<string>()
  useOutcomeTexts()
  // When the page goes on to another operation, an open question would still speak of the previous
  // one.
  if (getRecordId) watch(getRecordId, () => closeDialog(questionId))

  async function cancel(key: OperationKey): Promise<void> {
    // Remembered before the request, so that the reload afterwards can tell whether the customer
    // is still at the same record.
    const isSameVisit = rememberVisit()
    underWay.add(key.id)
    const telling = {
      showDone: () =>
        showDialog({
          presetName: PresetName.ALERT_SUCCESS,
          options: {
            ...resultSize,
            isFullHeightCentered: false,
            title: $t('DUV2_TRANSACTION_HISTORY_CANCELED_PAYMENT'),
            buttons: [{ kind: ButtonKind.BASE, label: $t('DUV2_TRANSACTION_HISTORY_CANCELED_PAYMENT_CLOSE') }],
          },
        }),
      showFailed: (failure: unknown) =>
        showDialog({
          presetName: PresetName.ALERT_ERROR,
          options: { ...resultSize, confirmMessage: failureMarkup(failure) },
        }),
      // The messages appear wherever the customer is by then, but the page is loaded again only if
      // it is still the same visit.
      reload: async () => {
        if (isSameVisit()) await reload?.()
      },
    }
    // The id is released after a failure too, otherwise the withdrawal could not be tried again.
    await tellOutcome(() => history.doWithdrawalCancel(key), telling).finally(() => underWay.delete(key.id))
  }

  return async (withdrawal) => {
    const key = operationKeyOf(withdrawal)
    if (!key || underWay.has(key.id)) return
    // An earlier question that is still open gives way, so that two withdrawals are not asked
    // about at once.
    closeDialog(questionId)
    const answer = await ask({
      id: questionId,
      presetName: PresetName.CONFIRM,
      options: {
        // The list may have moved under the finger: the sum tells which withdrawal was met.
        title: `${$t('DUV2_TRANSACTION_HISTORY_CANCEL_PAYMENT')} ${formatMoney(withdrawal.debit ?? 0)}`,
        confirmMessage: $t('DUV2_TRANSACTION_HISTORY_CANCEL_PAYMENT_QUESTION'),
        width: ModalWidth.SMALL,
        isCentered: false,
        buttons: [
          { label: $t('DUV2_TRANSACTION_HISTORY_CANCEL_PAYMENT_YES') },
          { label: $t('DUV2_TRANSACTION_HISTORY_CANCEL_PAYMENT_NO') },
        ],
      },
    })
    if (answer === DialogAction.CONFIRM) await cancel(key)
  }
}
