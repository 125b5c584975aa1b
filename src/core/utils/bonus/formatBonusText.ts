export enum BonusPlaceholderType {
  MONEY = 'MONEY',
  COUNT = 'COUNT',
}

export interface BonusPlaceholder {
  /** Exactly as it stands in the text. */
  readonly name: string
  /** Placeholders of other types than `BonusPlaceholderType` stay in the text. */
  readonly type?: string | null | undefined
  readonly value?: number | string | null | undefined
  readonly currency?: string | null | undefined
}

export interface BonusText {
  readonly text?: string | null | undefined
  readonly placeholders?: readonly BonusPlaceholder[] | null | undefined
}

/** What belongs to the customer's session and language. */
export interface BonusTextWords {
  formatMoneyAmount(amount: number, options: { currency: string }): string
  /** The translation of "DUV2_BONUSES_FREESPIN_COUNT". */
  freespinCount: string
}

/** Fills amounts and counts into a text of the server, one placeholder after the other. */
export function formatBonusText({ text, placeholders }: BonusText, words: BonusTextWords): string {
  return (placeholders ?? []).reduce((filled, { name, type, value, currency }) => {
    if (name === '') return filled
    switch (type) {
      case BonusPlaceholderType.MONEY:
        return filled.replaceAll(name, () => words.formatMoneyAmount(Number(value), { currency: currency ?? '' }))
      case BonusPlaceholderType.COUNT:
        return filled.replaceAll(name, () => `${value ?? 0} ${words.freespinCount}`)
      default:
        return filled
    }
  }, text ?? '')
}
