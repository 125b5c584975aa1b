/** A translation that changes with the language, such as a ref. */
interface LiveText {
  readonly value: string
}
export type MonthNames = readonly LiveText[]

/** January first; the translations install both lists. */
export const monthNames: { full?: MonthNames; short?: MonthNames } = {}
