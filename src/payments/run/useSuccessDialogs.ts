/*
 * Waits for `isPaymentDone` and tells of the success in one of three ways: a dialog for a
 * withdrawal, an invoice dialog for mobile commerce, or a modal that the caller shows through
 * `isDepositModalShown`. The two dialogs lead away themselves once answered, while the modal's
 * owner gets `leave` for that. The result counts as unread until `tell` settles.
 */
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { askAnywhere, DialogComponent, PresetName } from '@/core/app/ui-state/dialogs'
import { Deferred } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { RouteName } from '@/core/routing'
import { useIsStanding } from '@/core/utils/dom'
import { useBalance, useCustomerDataStore, useUnreadResultStore } from '@/customer/session'
import { ButtonKind } from '@/ui-kit/enums'
import { onBeforeUnmount, shallowRef, watch } from 'vue'
import { reloadBalanceLater } from '../results/reloadBalanceLater'
import { withdrawalDialog } from '../results/withdrawalDialog'
import { usePaymentsModule } from '../store/payments.module'
import { ConfirmWithdrawalModalType } from '../withdrawalConfirmation'

/** Tells the customer that the payment went through, and then leads away from its form. */
export function useSuccessDialogs(isDeposit: boolean) {
  const { $t } = useI18n()
  const router = useAppRouter()
  const customer = useCustomerDataStore()
  const { balance } = useBalance()
  const isStanding = useIsStanding()
  const { state, getters, actions } = usePaymentsModule()

  const isDepositModalShown = shallowRef(false)
  // The deposit modal gives no answer that could be awaited here, so unmounting the page is what
  // ends `tell` for it.
  const pageLeft = new Deferred()
  onBeforeUnmount(pageLeft.resolve)

  // The target is read at the moment of leaving, not during setup.
  const leave = () => router.push(isDeposit ? getters.mobileRedirectUrlFormatted : { name: RouteName.HOME })

  async function showInvoice() {
    const answer = await askAnywhere({
      presetName: PresetName.ALERT_SUCCESS,
      options: {
        modalComponent: DialogComponent.ConfirmDepositModal,
        fullHeight: true,
        title: $t('DUV2_INVOICE_ISSUED'),
        confirmMessage: state.enteredPhoneDuringPayment || customer.phoneDecodedString,
        buttons: [{ kind: ButtonKind.BASE }],
      },
    })
    // Without `isStanding`, a customer who left the page while the dialog was open would be moved
    // once more.
    if (answer && isStanding()) await leave()
  }

  async function showWithdrawal() {
    // Both are read before the dialog opens, so the type and the sum shown belong to the same
    // payment.
    const { taxAmount, nettoAmount } = state
    useEventsBus().emit(AppBusEvent.UPDATE_USER_BONUS_DATA, {})
    const type = taxAmount ? ConfirmWithdrawalModalType.INCOME_TAX : ConfirmWithdrawalModalType.DEFAULT
    // With a tax of 130 and a net amount of 870 the dialog gets 870. Without tax, or with a net
    // amount of 0, it gets the balance.
    const answer = await askAnywhere(withdrawalDialog(type, (taxAmount && nettoAmount) || balance.value))
    // Runs whatever the answer, and also when the page is gone, so the tax data does not stay in
    // the store.
    actions.clearNDFLData()
    if (answer && isStanding()) await leave()
  }

  /** Ends when the customer has read it. */
  async function tell() {
    // The direction comes first, so a withdrawal never reaches the check for mobile commerce.
    if (!isDeposit) return showWithdrawal()
    if (state.currentPaymentSystem?.isMobileCommerce) return showInvoice()
    isDepositModalShown.value = true
    reloadBalanceLater()
    await pageLeft.promise
  }

  watch(
    () => state.isPaymentDone,
    (isDone) => isDone && useUnreadResultStore().markUnreadUntil(tell()),
  )

  return { isDepositModalShown, leave }
}
