const ownNames: ReadonlyMap<string, string> = new Map([
  ['MASTER_CARD_NEW', 'MasterCard'],
  ['MASTER_CARD', 'MasterCard'],
  ['JCB', 'JCB'],
])

/** Types that read well as words: "VISA_ELECTRON" is "Visa Electron". */
const spelledOut: ReadonlySet<string> = new Set([
  'MAESTRO',
  'DISCOVER',
  'VISA_ELECTRON',
  'VISA',
  'AMERICAN_EXPRESS',
  'CHINA_UNIONPAY',
  'DINERS_CLUB_CARTE_BLANCHE',
  'DINERS_CLUB_ENROUTE',
  'DINERS_CLUB_INTERNATIONAL',
  'INTER_PAYMENT_TM',
  'INSTA_PAYMENT',
  'LASER',
  'DANKORT',
  'SOLO',
  'SWITCH',
  'UATP',
])

/** Names a saved card by its type and its masked number. */
export class CreditCardLabel {
  constructor(
    private readonly type: string,
    private readonly pan: string,
  ) {}

  /** "Visa •••• 1234"; of a type without a label only the number. */
  getName(): string {
    return `${this.getCreditCardType()} ${this.getCreditCardToken()}`
  }

  getCreditCardType(): string {
    if (!spelledOut.has(this.type)) return ownNames.get(this.type) ?? ''
    return this.type
      .split('_')
      .map((word) => word.charAt(0) + word.slice(1).toLowerCase())
      .join(' ')
  }

  getCreditCardToken(): string {
    return `•••• ${this.pan.replace(/.*\*/s, '').slice(-4)}`
  }
}
