/** Where the figures of the last taxed withdrawal wait for the pages that show them. */
export const TaxAmountStorageKey = Object.freeze({
  NETTO_AMOUNT: 'nettoAmount',
  BRUTTO_AMOUNT: 'bruttoAmount',
  TAX_AMOUNT: 'taxAmount',
})

export enum ConfirmWithdrawalModalType {
  DEFAULT = 'default',
  /** Shows what is left after the tax. */
  INCOME_TAX = 'incomeTax',
}
