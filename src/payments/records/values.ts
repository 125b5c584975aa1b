import { PaymentType, type DepositSystem } from '@/api'
import { isObject } from '@/core/guards'
import { FormWidget } from '@/forms/engine/schema'
import { DEPOSIT_BONUS_CODE_FIELD, DEPOSIT_BONUS_NONE_SELECTED } from './constants'
import type { PaymentFormParam } from './types'

export function isDepositPaymentSystem(value: unknown): value is DepositSystem {
  return isObject(value) && value['paymentType'] === PaymentType.DEPOSIT
}

/** The number of an amount that a field has reported; 0 for what is no amount. */
export function readAmount(value: unknown): number {
  const amount = Number(value)
  return Number.isFinite(amount) ? amount : 0
}

/** A maximum of 0 is no upper bound. */
export function isAmountInRange(amount: number, min: number, max: number): boolean {
  return amount >= min && (max === 0 || amount <= max)
}

export function isAllowedIncrementAmount(increment: number, amount?: number | null): boolean {
  // In hundredths, since 0.3 % 0.1 is not 0.
  return !amount || Math.round(amount * 100) % Math.round(increment * 100) === 0
}

export function isSuggestedAmount(suggestedAmounts: readonly number[], amount?: number | null): boolean {
  return !amount || suggestedAmounts.includes(amount)
}

export function isEmptyBonusCodeParam({ key, value }: PaymentFormParam): boolean {
  return key === DEPOSIT_BONUS_CODE_FIELD && (!value || value === String(DEPOSIT_BONUS_NONE_SELECTED))
}

/** The customer's phone or wallet at the payment centre can be typed only while the server knows none. */
export function getTsupisAccountWidget(paymentSystemId: string, value: string): FormWidget {
  if (!paymentSystemId || value === '') return FormWidget.Text
  if (paymentSystemId === 'paytsupisyandex') return FormWidget.WalletDisabledInput
  return paymentSystemId === 'paytsupiswebmoney' ? FormWidget.WebmoneyDisabledInput : FormWidget.PhoneDisabledInput
}

export function getThemedPaymentLogo(
  { logoName, logoSrcThemed }: { logoName?: string | null; logoSrcThemed?: string | null },
  isDark: boolean,
): { alt: string; src: string } {
  return {
    alt: logoName ?? '',
    src: logoSrcThemed?.replace(/^\//, '').replace('{theme}', isDark ? 'dark' : 'light') ?? '',
  }
}
