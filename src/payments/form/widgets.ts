import PhoneDisabledInput from '../accounts/PhoneDisabledInput.vue'
import WalletDisabledInput from '../accounts/WalletDisabledInput.vue'
import WebmoneyDisabledInput from '../accounts/WebmoneyDisabledInput.vue'
import FastSum from '../amount/FastSum.vue'
import CreditCardSelector from '../cards/CreditCardSelector.vue'
import FormCardCvv from '../cards/FormCardCvv.vue'
import FormCardExpirationDate from '../cards/FormCardExpirationDate.vue'
import FormCardNameInput from '../cards/FormCardNameInput.vue'
import FormCardNumber from '../cards/FormCardNumber.vue'
import FormDepositBonus from '../deposit-bonus/FormDepositBonus.vue'

/** The widgets that only payment forms have, by the server's names. Each joins the form through the slot of its name. */
export const paymentsFormWidgets = Object.freeze({
  FastSum,
  CreditCardSelector,
  PhoneDisabledInput,
  WalletDisabledInput,
  WebmoneyDisabledInput,
  CardCVV: FormCardCvv,
  CardExpirationDate: FormCardExpirationDate,
  CardNumber: FormCardNumber,
  DepositBonus: FormDepositBonus,
  CardName: FormCardNameInput,
})
