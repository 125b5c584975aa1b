import { localStorageManager } from '@/core/storage'
import { TaxAmountStorageKey } from '../withdrawalConfirmation'

/** The income tax of a withdrawal: what is paid out, what was asked for, what was withheld. */
export type TaxFigures = Record<(typeof TaxAmountStorageKey)[keyof typeof TaxAmountStorageKey], number | null>

export const noTaxFigures: TaxFigures = { nettoAmount: null, bruttoAmount: null, taxAmount: null }

const taxKeys = Object.values(TaxAmountStorageKey)

/** They are stored because a provider's page may come between the withdrawal and the page that shows them. */
export function storeTaxFigures(given: TaxFigures): TaxFigures {
  const figures = { ...noTaxFigures }
  for (const key of taxKeys) {
    figures[key] = given[key] || null
    if (figures[key]) localStorageManager.setItem(key, String(figures[key]))
    else if (localStorageManager.getItem(key)) localStorageManager.removeItem(key)
  }
  return figures
}

/** What is no number is removed. */
export function restoreTaxFigures(): TaxFigures {
  const figures = { ...noTaxFigures }
  for (const key of taxKeys) {
    const figure = Number(localStorageManager.getItem(key))
    if (Number.isFinite(figure)) figures[key] = figure
  }
  return storeTaxFigures(figures)
}

/** Only earlier versions of the application wrote it. */
export function wasDepositBonusTouched(): boolean {
  try {
    return Boolean(JSON.parse(localStorageManager.getItem('isDepositBonusTouched') ?? 'false'))
  } catch {
    return false
  }
}
