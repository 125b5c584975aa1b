/**
 * Names the card brands and lets unknown values be narrowed to them.
 */
export enum CreditCardType {
  MASTER_CARD_NEW = 'MASTER_CARD_NEW',
  MASTER_CARD = 'MASTER_CARD',
  VISA_ELECTRON = 'VISA_ELECTRON',
  VISA = 'VISA',
  MAESTRO = 'MAESTRO',
  AMEX = 'AMEX',
  DINERS = 'DINERS',
  DISCOVER = 'DISCOVER',
  JCB = 'JCB',
  MIR = 'MIR',
}

/**
 * Compares with the enum's values, so null and unknown text give false.
 */
export const isCreditCardType = (value: unknown): value is CreditCardType =>
  Object.values<unknown>(CreditCardType).includes(value)
