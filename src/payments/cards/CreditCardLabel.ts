import type { BankCard } from '@/api'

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

function getTypeLabel(type: string): string {
  if (!spelledOut.has(type)) return ownNames.get(type) ?? ''
  return type
    .split('_')
    .map((word) => word.charAt(0) + word.slice(1).toLowerCase())
    .join(' ')
}

/** "Visa •••• 1234"; of a type without a label only the number. */
export function getCreditCardLabel({ type, pan }: Pick<BankCard, 'type' | 'pan'>): string {
  const lastDigits = (pan ?? '').replace(/.*\*/s, '').slice(-4)
  return `${getTypeLabel(type ?? '')} •••• ${lastDigits}`
}
