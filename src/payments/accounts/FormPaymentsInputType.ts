/**
 * Tells four kinds of payment input apart by string values.
 */
export enum FormPaymentsInputType {
  WALLET = 'wallet',
  PHONE = 'phone',
  WEBMONEY = 'webmoney',
  CARD_EXPIRATION = 'cardExpiration',
}
