import { BonusBalanceState, BonusCategory, type Bonus, type WalletBonus } from '@/api'
import { enumValueGuard, isBoolean, isNumber, isString, isStringOrNull, isValidObjectStrict } from '@/core/guards'

/** The layout of the balance card. The profile chooses the slider itself, for a casino bonus beside a cashback. */
export enum BalanceMode {
  Single = 'single',
  Multiple = 'multiple',
  Slider = 'slider',
}

/** The panels of the profile's bonus area. */
export enum BonusPanels {
  CBC = 'cbc',
  BALANCE = 'balance',
  PROGRAM = 'program',
  NONE = 'none',
}

/** A casino bonus has a place on the card until it is both wagered and empty. */
export function getBalanceMode(cbc: Bonus | null): BalanceMode {
  return cbc && (cbc.progress !== 1 || cbc.walletBalanceNumber !== 0) ? BalanceMode.Multiple : BalanceMode.Single
}

export function withWagered(cbc: Bonus, amountNumber: number): Bonus {
  const progress = cbc.requiredAmountNumber ? amountNumber / cbc.requiredAmountNumber : cbc.progress
  return { ...cbc, amountNumber, progress }
}

const common = {
  walletBalanceNumber: [isNumber],
  category: [enumValueGuard(BonusCategory)],
  widgetName: [isString],
  state: [enumValueGuard(BonusBalanceState)],
  currency: [isString],
  progress: [isNumber],
}
const programme = {
  ...common,
  isZaruveziShown: [isBoolean],
  bonusCurrency: [isStringOrNull],
  bonusAmountNumber: [isNumber],
}
const wagering = {
  ...common,
  amountNumber: [isNumber],
  availableAmountNumber: [isNumber],
  requiredAmountNumber: [isNumber],
  expiredTimestamp: [isNumber],
  bonusId: [isNumber],
  isExpired: [isBoolean],
  campaignName: [isStringOrNull],
  expiredAt: [isStringOrNull],
  expiringThrough: [isStringOrNull],
  actionUrl: [isStringOrNull],
  categoryId: [isStringOrNull],
}

export const isCbcBonus = (value: unknown, silent = false): boolean => isValidObjectStrict(value, wagering, silent)
export const isAccumulativeBonus = (value: unknown, silent = false): boolean =>
  isValidObjectStrict(value, { ...programme, remainingAmountNumber: [isNumber] }, silent)
export const isFirstDepositBonus = (value: unknown, silent = false): boolean =>
  isValidObjectStrict(value, { ...programme, requiredAmountNumber: [isNumber] }, silent)

/** Tells the console of a record whose shape is not that of its category. */
export function hasItsShape(bonus: WalletBonus): boolean {
  if (bonus.category === BonusCategory.ACCUMULATIVE) return isAccumulativeBonus(bonus)
  return bonus.category === BonusCategory.FIRST_DEPOSIT ? isFirstDepositBonus(bonus) : isCbcBonus(bonus)
}
