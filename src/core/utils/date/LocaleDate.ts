/*
 * Writes a date by a pattern such as "DD MMMM yyyy", with month names from the shared `monthNames`
 * lists. An instance fixes its moment and its pattern when it is built; the shorter patterns are
 * cut from that one, and the output methods hand theirs to `replacePlaceholders`, which fills in
 * one token after another. Both name lists must be installed before anything is written, and a
 * default pattern getter before the instances that are to use it.
 */
import { AppUnexpectedError } from '@/core/errors'
import { monthNames, type MonthNames } from './monthNames'
import { padZero } from './padZero'

/** Replaces the token where it stands alone, that is between other characters than its own letter. */
function replaceToken(pattern: string, token: string, text: string): string {
  // A neighbour of the same letter rules a match out, so "MM" leaves "MMMM" alone.
  const other = `[^${token.charAt(0)}]`
  return pattern.replace(
    new RegExp(`(^|${other})${token}($|${other})`, 'g'),
    (_, before: string, after: string) => before + text + after,
  )
}

function getMonthName(names: MonthNames | undefined, date: Date, kind: string): string {
  if (!names) throw new AppUnexpectedError({ message: `Month ${kind} name getter is not set` })
  // `value` is read anew at each call, so the name follows the language. A list without this month
  // gives an empty string.
  return names[date.getMonth()]?.value ?? ''
}

/** A date with month names in the customer's language. */
export class LocaleDate {
  private static defaultDatePatternGetter: () => string | undefined = () => 'DD MMMM yyyy'

  private readonly date: Date
  private readonly defaultDatePattern: string

  constructor(date: number | Date, pattern?: string) {
    // An empty pattern counts as none and falls back to the default.
    const chosen = pattern || LocaleDate.defaultDatePatternGetter()
    if (!chosen) throw new AppUnexpectedError({ message: 'Date pattern is not set' })
    // A copy, so that later changes to the caller's `Date` do not reach this one.
    this.date = new Date(date)
    this.defaultDatePattern = chosen
  }

  static create(date: number | Date, pattern?: string): LocaleDate {
    return new LocaleDate(date, pattern)
  }

  get timestamp(): number {
    return this.date.getTime()
  }

  get fullDatePattern(): string {
    return this.defaultDatePattern
  }

  /** Without the year and the characters that set it apart. */
  get datePattern(): string {
    // "DD MMMM yyyy" becomes "DD MMMM", and "yyyy-MM-DD" becomes "MM-DD".
    return this.fullDatePattern.replace(/.?y+.?/g, '')
  }

  get shortDatePattern(): string {
    return replaceToken(this.datePattern, 'MMMM', 'MM')
  }

  toFullLocaleDate(): string {
    return LocaleDate.replacePlaceholders(this.fullDatePattern, this.date)
  }

  toLocaleDate(): string {
    return LocaleDate.replacePlaceholders(this.datePattern, this.date)
  }

  toLocaleShortDate(): string {
    return LocaleDate.replacePlaceholders(this.shortDatePattern, this.date)
  }

  static setMonthFullNames(names: MonthNames): void {
    monthNames.full = names
  }

  static setMonthShortNames(names: MonthNames): void {
    monthNames.short = names
  }

  static setDefaultDatePatternGetter(getter: () => string | undefined): void {
    LocaleDate.defaultDatePatternGetter = getter
  }

  static getMonthFullName(date: Date): string {
    return getMonthName(monthNames.full, date, 'full')
  }

  static getMonthShortName(date: Date): string {
    return getMonthName(monthNames.short, date, 'short')
  }

  /** "MM" is the short name of the month, not its number. */
  static replacePlaceholders(pattern: string, date: Date): string {
    const year = String(date.getFullYear())
    // Both names are looked up whatever the pattern holds, so a missing list throws even for
    // "yyyy".
    const texts = [
      ['dd', String(date.getDate())],
      ['DD', padZero(date.getDate())],
      ['MMMM', LocaleDate.getMonthFullName(date)],
      ['MM', LocaleDate.getMonthShortName(date)],
      ['yyyy', year],
      ['yy', year.slice(-2)],
    ] as const
    return texts.reduce((written, [token, text]) => replaceToken(written, token, text), pattern)
  }
}
