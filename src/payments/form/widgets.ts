import { defineFormWidget } from '@/forms/core/defineFormWidget'
import PhoneDisabledInput from '../accounts/PhoneDisabledInput.vue'
import WalletDisabledInput from '../accounts/WalletDisabledInput.vue'
import WebmoneyDisabledInput from '../accounts/WebmoneyDisabledInput.vue'
import FastSum from '../amount/FastSum.vue'
import CreditCardSelector from '../cards/CreditCardSelector.vue'
import CardCvvInput from '../cards/CardCvvInput.vue'
import CardExpirationDateInput from '../cards/CardExpirationDateInput.vue'
import CardNameInput from '../cards/CardNameInput.vue'
import CardNumberInput from '../cards/CardNumberInput.vue'
import FormDepositBonus from '../deposit-bonus/FormDepositBonus.vue'

/** The widgets that only payment forms have, by the server's names. Each joins the form through the slot of its name. */
export const paymentsFormWidgets = Object.freeze({
  FastSum,
  CreditCardSelector,
  PhoneDisabledInput,
  WalletDisabledInput,
  WebmoneyDisabledInput,
  CardCVV: defineFormWidget('FormCardCvv', CardCvvInput),
  CardExpirationDate: defineFormWidget('FormCardExpirationDate', CardExpirationDateInput),
  CardNumber: defineFormWidget('FormCardNumber', CardNumberInput),
  DepositBonus: FormDepositBonus,
  CardName: defineFormWidget('FormCardNameInput', CardNameInput),
})
