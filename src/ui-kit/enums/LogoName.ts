/**
 * Maps logo keys to SVG file names. A name cannot be worked out from its key: GOSUSLUGI_WHITE has
 * underscores and an extra 'bgr', while the others use hyphens.
 */
export const LogoName = Object.freeze({
  CARD_MASTERCARD: 'card-mastercard.svg',
  CARD_VISA_ELECTRON: 'card-visa-electron.svg',
  CARD_VISA: 'card-visa.svg',
  CARD_MAESTRO: 'card-maestro.svg',
  CARD_AMEX: 'card-amex.svg',
  CARD_DINERS: 'card-diners.svg',
  CARD_DISCOVER: 'card-discover.svg',
  CARD_JCB: 'card-jcb.svg',
  CARD_MIR: 'card-mir.svg',
  CREDIT_CARD_UNKNOWN: 'credit-card-unknown.svg',
  GOSUSLUGI_WHITE: 'gosuslugi_white_bgr.svg',
})
export type LogoName = (typeof LogoName)[keyof typeof LogoName]
