export type PluralForms = readonly [one: string, few: string, many: string]

export const PluralForm = {
  /** Russian has a form of its own for few; every other language makes do with one and many. */
  plural([one, few, many]: PluralForms, count: number, locale: string): string {
    if (locale !== 'ru_RU') return count === 1 ? one : many
    const lastTwo = Math.abs(count) % 100
    const last = lastTwo % 10
    if (lastTwo >= 5 && lastTwo <= 20) return many
    if (last === 1) return one
    return last >= 2 && last <= 4 ? few : many
  },
}
