// For a payment whose page was left before its answer came. Unless the customer hears of it wherever they are, they make
// it again, or count on money that never comes.
import { useI18n } from '@/core/app/i18n'
import { PresetName, useDialogs } from '@/core/app/ui-state/dialogs'
import { showFailure } from '@/core/app/ui-state/outcome'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import type { AppError } from '@/core/errors'
import { mayBeDone, useFormatMoney, useUnreadResultStore } from '@/customer/session'

const successTexts = {
  deposit: 'JSP_CCGATEWAY_PAYMENT_SUCCESS_DESC',
  withdrawal: 'DUV2_WITHDRAWAL_REQUEST_SUBMITTED',
  cancelledWithdrawals: 'DUV2_ADDED_TO_ACCOUNT',
}

export function tellLeftSuccess(what: keyof typeof successTexts, amount: number): void {
  // The page that is open may show what waits to be paid out.
  useEventsBus().emit(AppBusEvent.UPDATE_USER_BONUS_DATA, {})
  const { promise } = useDialogs().showDialog({
    presetName: PresetName.ALERT_SUCCESS,
    options: { title: useFormatMoney()(amount), confirmMessage: useI18n().$t(successTexts[what]) },
  })
  void useUnreadResultStore().markUnreadUntil(promise)
}

export function tellLeftFailure(error: AppError): void {
  const { promise } = showFailure(error, mayBeDone(error) ? undefined : useI18n().$t('DUV2_OPERATION_FAILED'))
  void useUnreadResultStore().markUnreadUntil(promise)
}
