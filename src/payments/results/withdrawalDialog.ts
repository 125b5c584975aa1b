import { useI18n } from '@/core/app/i18n'
import { DialogComponent, PresetName, type DialogRequest } from '@/core/app/ui-state/dialogs'
import { useFormatMoney } from '@/customer/session'
import { ButtonKind } from '@/ui-kit/enums'
import type { ConfirmWithdrawalModalType } from '../withdrawalConfirmation'

/** The amount is what is paid out after the income tax, or without one the balance that is left. */
export function withdrawalDialog(type: ConfirmWithdrawalModalType, amount: number): DialogRequest {
  return {
    presetName: PresetName.ALERT_SUCCESS,
    options: {
      modalComponent: DialogComponent.ConfirmWithdrawalModal,
      fullHeight: true,
      title: useI18n().$t('DUV2_WITHDRAWAL_REQUEST_SUBMITTED'),
      buttons: [{ kind: ButtonKind.BASE }],
      type,
      amount: useFormatMoney()(amount),
    },
  }
}
