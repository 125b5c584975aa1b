import { logger } from '@/core/logging'

export const DEFAULT_CURRENCY = 'RUB'
/** Under this code the money formatter writes loyalty points. */
export const POINTS_CURRENCY = 'Z'

/** Accounts and prices know these; points of the loyalty shop have the one-letter currency "Z" besides. */
export enum Currency {
  EUR = 'EUR',
  RUB = 'RUB',
  USD = 'USD',
  UAH = 'UAH',
  KZT = 'KZT',
  PLN = 'PLN',
  GBP = 'GBP',
  SEK = 'SEK',
  NOK = 'NOK',
  CHF = 'CHF',
  BYN = 'BYN',
  DKK = 'DKK',
  TRY = 'TRY',
  ARS = 'ARS',
  MXN = 'MXN',
  BRL = 'BRL',
  CLP = 'CLP',
  UYU = 'UYU',
  PEN = 'PEN',
  COP = 'COP',
  CZK = 'CZK',
  BSF = 'BSF',
  CNY = 'RMB',
  HKD = 'HKD',
  TWD = 'TWD',
  INR = 'INR',
  JPY = 'JPY',
  AZN = 'AZN',
  UZS = 'UZS',
  CAD = 'CAD',
  TJS = 'TJS',
  KGS = 'KGS',
  TMT = 'TMT',
  MDL = 'MDL',
  AUD = 'AUD',
  NZD = 'NZD',
  VND = 'VND',
  BTC = 'BTC',
  LTC = 'LTC',
  ETH = 'ETH',
  KHQ = 'KHQ',
}

export const CURRENCY_SYMBOLS: Readonly<Record<string, string>> = Object.freeze({
  EUR: '€',
  RUB: '₽',
  USD: '$',
  KZT: '₸',
  UAH: '₴',
  PLN: 'zł',
  GBP: '£',
  SEK: 'kr',
  NOK: 'kr',
  DKK: 'kr',
  BYN: 'руб',
  TRY: '₺',
  BRL: 'R$',
  ARS: '$',
  MXN: '$',
  CLP: '$',
  UYU: '$',
  COP: '$',
  HKD: '$',
  PEN: 'S/',
  CZK: 'Kč',
  BSF: 'B$',
  RMB: '¥',
  JPY: '¥',
  TWD: 'NT$',
  INR: '₹',
  BTC: '₿',
  LTC: 'Ł',
  ETH: 'Ξ',
  AZN: '₼',
  UZS: 'UZS',
  CAD: '$',
  TJS: 'SM',
  KGS: 'с',
  TMT: 'T',
  MDL: 'L',
  AUD: '$',
  NZD: '$',
  VND: 'đ',
  KHQ: 'Z',
  Z: 'Z',
})

/** A currency without a symbol is shown by its code. */
export function getCurrencySymbol(code: string): string {
  const symbol = Object.hasOwn(CURRENCY_SYMBOLS, code) ? CURRENCY_SYMBOLS[code] : undefined
  if (symbol === undefined) logger.warn(`getCurrencySymbol: unexpected currency value: ${code}`)
  return symbol ?? code
}

const { DKK, USD } = Currency
const coins = new Map<string, Currency>(
  Object.entries({ SEK: DKK, NOK: DKK, ARS: USD, MXN: USD, CLP: USD, UYU: USD, COP: USD, HKD: USD, CAD: USD }),
)

/** The currency whose coin is drawn: those that share a sign share the picture. */
export function getCoinIconCurrency(code: string): string {
  return coins.get(code) ?? code
}
