/*
 * Asks the two questions that can stand between the tap and the withdrawal: whether the company
 * fee is accepted, and whether the customer wants to create a PIN. Each function first decides if
 * its question is needed at all and lets the withdrawal pass when it is not. The caller hands in
 * `isStillOpen`, which is asked again after requests, because the customer may have left the
 * system meanwhile. The fee itself travels through the store: `getCompanyFee` is awaited, then
 * `companyFee` is read from the state.
 */
import { CustomerConfigKey, PinCodePlace, PinCodeStatus } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { DialogAction, PresetName, useAsk } from '@/core/app/ui-state/dialogs'
import { convertToBaseError } from '@/core/errors'
import { localStorageManager } from '@/core/storage'
import { useFormatMoney, useUserStore } from '@/customer/session'
import { IS_PIN_CODE_MODAL_CREATE_AVAILABLE, usePinCodeModule } from '@/customer/session/pin/pinCode.module'
import { ButtonKind, IconName, ModalWidth } from '@/ui-kit/enums'
import { describeCompanyFee } from '../form/companyFee'
import { AMOUNT_FIELD, readAmount, type SubmitPaymentRequest } from '../records'
import { usePaymentsModule } from '../store/payments.module'
import { messageOf } from '../messageOf'

/** What the customer is asked between the tap and the withdrawal. Closing a question never sends. */
export function useWithdrawalQuestions() {
  const { $t } = useI18n()
  const formatMoney = useFormatMoney()
  const siteConfig = useSiteConfigStore()
  const pinCode = usePinCodeModule()
  const ask = useAsk()
  const { state, mutations, actions } = usePaymentsModule()

  async function showFeeError(error: unknown) {
    await ask({
      presetName: PresetName.ALERT_ERROR,
      options: {
        title: $t('DUV2_MODALTITLE_ATTENTION'),
        confirmMessage: messageOf(convertToBaseError(error)),
        fullHeight: false,
        buttons: [{ kind: ButtonKind.PRIMARY }],
      },
    })
  }

  async function askAboutFee(terms: string, payable: number): Promise<boolean> {
    const answer = await ask({
      presetName: PresetName.CONFIRM,
      options: {
        iconName: undefined,
        width: ModalWidth.SMALL,
        fullHeight: false,
        isCloseAllowed: true,
        title: $t('DUV2_WITHDRAWAL_COMPANY_FEE_TITLE'),
        confirmMessage: terms,
        buttons: [
          { label: `${$t('DUV2_WITHDRAW')} ${formatMoney(payable)}`, iconName: IconName.SHIELD },
          { label: $t('DUV2_DONT_SHOW_AGAIN'), action: DialogAction.SECONDARY_CLICK },
        ],
      },
    })
    // `CONFIRM` accepts this once and any other answer declines, except the second button, which
    // accepts and also turns the question off for later withdrawals.
    if (answer !== DialogAction.SECONDARY_CLICK) return answer === DialogAction.CONFIRM
    // The store is set at once so that the next withdrawal already skips the question; saving the
    // choice for the user is not awaited and does not hold up this one.
    mutations.setHideCommissionHint(true)
    void useUserStore().setAdditionalPropsUser({
      config: CustomerConfigKey.HIDE_COMMISSION_HINT,
      value: { value: true },
    })
    return true
  }

  async function confirmCompanyFee(
    { formParams, paymentSystemId }: SubmitPaymentRequest,
    isStillOpen: () => boolean,
  ): Promise<boolean> {
    // A system without fee terms needs neither the request nor the question.
    const terms = describeCompanyFee(state.currentPaymentSystem)
    if (!terms) return true
    const amount = readAmount(formParams.find(({ key }) => key === AMOUNT_FIELD)?.value)
    // Clears the fee of an earlier try, so that the sum read below cannot come from it.
    actions.setCompanyFee(null)
    try {
      await actions.getCompanyFee({ amount, paymentSystemId })
    } catch (error) {
      // A fee that cannot be fetched stops the withdrawal; the error is shown only while the
      // system is still open.
      if (isStillOpen()) await showFeeError(error)
      return false
    }
    if (!isStillOpen()) return false

    // A missing or zero payable amount counts as the full amount, which means that no question is
    // asked.
    const payable = state.companyFee?.payableAmount || amount
    // For an amount of 1000, a payable 950 brings up the question, while 1000 or more passes
    // without it. The hidden hint skips only the question: the fee has been requested all the
    // same.
    const isAccepted = state.hideCommissionHint || payable >= amount || (await askAboutFee(terms, payable))
    if (!isAccepted) actions.setCompanyFee(null)
    return isAccepted
  }

  async function shouldOfferPinCode(): Promise<boolean> {
    const isAskedHere = siteConfig.pinCodeRequestedPlaces?.includes(PinCodePlace.WITHDRAWAL)
    // The local conditions come first, so the status is requested only when an offer is still
    // possible. With a limit of 3, a counter of 3 ends the offers.
    if (!isAskedHere || pinCode.state.pinCodeModalCounter >= siteConfig.pinCodeModalShowLimit) return false
    const status = await pinCode.actions.status()
    // Only a missing status or `RESET` leaves room for creating a PIN.
    if (status && status !== PinCodeStatus.RESET) return false
    // The conversion to a number matters: the stored text '0' would be true as a string. A missing
    // entry gives false too.
    return Boolean(Number(localStorageManager.getItem(IS_PIN_CODE_MODAL_CREATE_AVAILABLE)))
  }

  // 'send' goes on without a PIN, 'create' leads to the PIN screens first, and 'stop' ends the try
  // with nothing sent.
  async function offerPinCode(isStillOpen: () => boolean): Promise<'create' | 'send' | 'stop'> {
    if (!(await shouldOfferPinCode())) return 'send'
    if (!isStillOpen()) return 'stop'
    // With a limit of 3 this holds at a counter of 2. It changes just the label: the second button
    // does the same either way.
    const isLastOffer = pinCode.state.pinCodeModalCounter === siteConfig.pinCodeModalShowLimit - 1
    const answer = await ask({
      presetName: PresetName.CONFIRM,
      options: {
        iconName: IconName.SHIELD_LOCK,
        width: ModalWidth.SMALL,
        isCloseAllowed: false,
        isOverlayCloseAllowed: false,
        title: $t('DUV2_SET_PIN_CODE_TITLE'),
        confirmMessage: $t('DUV2_SET_PIN_CODE_DESCRIPTION'),
        buttons: [
          { label: $t('DUV2_SET_PIN_CODE') },
          {
            label: isLastOffer ? $t('DUV2_DONT_SHOW_AGAIN') : $t('DUV2_SET_PIN_CODE_LATER'),
            action: DialogAction.SECONDARY_CLICK,
          },
        ],
      },
    })
    if (answer === DialogAction.CONFIRM) return 'create'
    if (answer !== DialogAction.SECONDARY_CLICK) return 'stop'
    // Declining clears the flag that `shouldOfferPinCode` reads, so the offer stays away until the
    // flag is set again.
    localStorageManager.setItem(IS_PIN_CODE_MODAL_CREATE_AVAILABLE, '0')
    return 'send'
  }

  return { confirmCompanyFee, offerPinCode }
}
