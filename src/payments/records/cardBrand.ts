/*
 * Finds a card's brand from its first digits and gives the range of lengths for that brand. The
 * result of the detection, null included, can go straight into the length function.
 */
import { CreditCardType, isCreditCardType } from './CreditCardType'

/** How the numbers of each brand begin. */
export const CardNumberPattern: Readonly<Partial<Record<CreditCardType, string>>> = {
  AMEX: '^(3[47])',
  DINERS: '^((30[0-59]{1})|(3[689]{1}[0-9]{1}))',
  DISCOVER:
    '^(6((5[0-9][4])|(4[4-9][0-9]{3})|(22(12[6-9]|1[3-9][0-9]|[2-8][0-9][0-9]|9[01][0-9]|92[0-5]))|(011[0-9]{2})))',
  JCB: '^(35(2[8-9]|[3-8][0-9]))',
  MAESTRO: '^((5018)|(5020)|(5038)|(5612)|(5893)|(6304)|(67[0-9]{2})|(0604)|(6390))',
  VISA_ELECTRON: '^((417500)|((4026)|(4405)|(4508)|(4844)|(4913)|(4917)))',
  VISA: '^(4(?!(17500)|(026)|(405)|(508)|(844)|(913)|(917)))',
  MIR: '^(220([0-4]))',
  MASTER_CARD: '^((5([1-5]))|(22[2-9])|(2[3-7]))',
}

/** The digits may be only the beginning of a number. */
export function detectCardBrand(cardNumber?: string | null): CreditCardType | null {
  // An empty field has no brand, and neither does a missing number.
  if (!cardNumber) return null
  // The brand may change as digits arrive: '402' is still VISA, while '4026' is VISA_ELECTRON,
  // which raises the minimum from 13 digits to 16.
  const matches = Object.entries(CardNumberPattern).filter(([, pattern]) => new RegExp(pattern).test(cardNumber))
  // Should several patterns match, the last in the table wins, so its order counts. Without a
  // match this is undefined, and the result null.
  const brand = matches.at(-1)?.[0]
  return isCreditCardType(brand) ? brand : null
}

export function getCardNumberLengthRange(brand?: CreditCardType | null): { minLength: number; maxLength: number } {
  switch (brand) {
    case CreditCardType.AMEX:
      return { minLength: 15, maxLength: 15 }
    case CreditCardType.DINERS:
      return { minLength: 14, maxLength: 19 }
    case CreditCardType.DISCOVER:
    case CreditCardType.JCB:
    case CreditCardType.MIR:
      return { minLength: 16, maxLength: 19 }
    case CreditCardType.VISA_ELECTRON:
    case CreditCardType.MASTER_CARD:
      return { minLength: 16, maxLength: 16 }
    case CreditCardType.VISA:
      return { minLength: 13, maxLength: 16 }
    // MAESTRO and an unknown brand share the widest range.
    default:
      return { minLength: 12, maxLength: 19 }
  }
}
