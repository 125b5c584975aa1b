import { getTimezoneOffset } from './getTimezoneOffset'
import { padZero } from './padZero'

/** The values name the formats for others as well; how each one is written is fixed in `formatters`. */
export enum DateTimeFormat {
  hoursMinutes = 'hh:mm',
  hoursMinutesSeconds = 'hh:mm:ss',
  dayMonth = 'dd.MM',
  dayMonthShortYear = 'dd.MM.yy',
  dayMonthYear = 'dd.MM.yyyy',
  dayMonthYearHoursMinutes = 'dd.MM.yyyy hh:mm',
  dayMonthHoursMinutes = 'dd.MM hh:mm',
  minutesSeconds = 'nn:ss',
  inputDate = 'yyyy-MM-dd',
  inputDateTimeLocal = 'yyyy-MM-ddThh:mm',
}

export enum DateInputFormat {
  dayMonthYear = 'dd.MM.yyyy',
  inputDate = 'yyyy-MM-dd',
}

const inputShapes: Record<DateInputFormat, RegExp> = {
  [DateInputFormat.dayMonthYear]: /^(?<day>\d{2})\.(?<month>\d{2})\.(?<year>\d{4})$/,
  [DateInputFormat.inputDate]: /^(?<year>\d{4})-(?<month>\d{2})-(?<day>\d{2})$/,
}

/** Local midnight of the day; NaN when the string has another shape or names a day that does not exist. */
function readDate(text: string, format: DateInputFormat): number {
  const { day, month, year } = inputShapes[format].exec(text)?.groups ?? {}
  const date = new Date(2000, 0)
  // The constructor would take the years 0 to 99 for those of the last century.
  date.setFullYear(Number(year), Number(month) - 1, Number(day))
  return date.getMonth() === Number(month) - 1 ? date.getTime() : NaN
}

const noBreakSpace = '\u00A0'

/** An instant, written and read in the time zone of the phone. */
export class DateTime {
  readonly timestamp: number

  constructor(value: number | string, format?: DateInputFormat) {
    this.timestamp =
      typeof value === 'number' ? value : format === undefined ? Number.parseInt(value, 10) : readDate(value, format)
    if (Number.isNaN(this.timestamp)) throw new TypeError(`Unexpected timestamp: "${value}"`)
  }

  toTimestamp(): number {
    return this.timestamp
  }

  toISOString(): string {
    return new Date(this.timestamp).toISOString()
  }

  toTime(): string {
    return DateTime.formatTimeStamp(this.timestamp, DateTimeFormat.hoursMinutes)
  }

  toDate(): string {
    return DateTime.formatTimeStamp(this.timestamp, DateTimeFormat.dayMonth)
  }

  toFullDate(): string {
    return DateTime.formatTimeStamp(this.timestamp, DateTimeFormat.dayMonthYear)
  }

  toDateTime(): string {
    return DateTime.formatTimeStamp(this.timestamp, DateTimeFormat.dayMonthYearHoursMinutes)
  }

  toShortDateTime(): string {
    return DateTime.formatTimeStamp(this.timestamp, DateTimeFormat.dayMonthHoursMinutes)
  }

  toInputDate(): string {
    return DateTime.formatTimeStamp(this.timestamp, DateTimeFormat.inputDate)
  }

  toInputDateTimeLocal(): string {
    return DateTime.formatTimeStamp(this.timestamp, DateTimeFormat.inputDateTimeLocal)
  }

  static withTimeStamp(value: number | string): DateTime {
    return new DateTime(value)
  }

  static now(): DateTime {
    return new DateTime(Date.now())
  }

  static formatTimeStamp(timestamp: number, format: DateTimeFormat): string {
    if (!Object.hasOwn(formatters, format)) throw new TypeError(`Unexpected format: "${format}"`)
    return formatters[format](new Date(timestamp))
  }

  static roundToDayStart(value: number | string | Date): number {
    return new Date(DateTime.toTimestamp(value)).setHours(0, 0, 0, 0)
  }

  static roundToDayEnd(value: number | string | Date): number {
    return new Date(DateTime.toTimestamp(value)).setHours(23, 59, 59, 999)
  }

  /** NaN for a string that cannot be read; it compares false with every time. */
  static toTimestamp(value: number | string | Date): number {
    return typeof value === 'number' ? value : new Date(value).getTime()
  }

  /** Without `utc` the seconds are counted on the clock of the phone, from its own midnight of 1 January 1970. */
  static timestampSecondsToDate(seconds: number, utc = false): Date {
    return utc ? new Date(seconds * 1000) : new Date(1970, 0, 1, 0, 0, seconds)
  }

  static getTimezoneOffset(timestamp?: number): number {
    return getTimezoneOffset(timestamp)
  }

  static getPrettyDay(date: Date): string {
    return padZero(date.getDate())
  }

  static getPrettyMonth(date: Date): string {
    return padZero(date.getMonth() + 1)
  }

  static getHoursAndMinutes(date: Date): string {
    return `${padZero(date.getHours())}:${padZero(date.getMinutes())}`
  }

  static getHoursMinutesSeconds(date: Date): string {
    return `${padZero(date.getHours())}:${DateTime.getMinutesSeconds(date)}`
  }

  static getMinutesSeconds(date: Date): string {
    return `${padZero(date.getMinutes())}:${padZero(date.getSeconds())}`
  }

  static getDayAndMonth(date: Date): string {
    return `${DateTime.getPrettyDay(date)}.${DateTime.getPrettyMonth(date)}`
  }

  static getDayMonthYear(date: Date): string {
    return `${DateTime.getDayAndMonth(date)}.${getYear(date)}`
  }

  static getDayMonthShortYear(date: Date): string {
    return `${DateTime.getDayAndMonth(date)}.${getYear(date).slice(2, 4)}`
  }

  static getDayMonthYearHoursMinutes(date: Date): string {
    return DateTime.getDayMonthYear(date) + noBreakSpace + DateTime.getHoursAndMinutes(date)
  }

  static getDayMonthHoursMinutes(date: Date): string {
    return DateTime.getDayAndMonth(date) + noBreakSpace + DateTime.getHoursAndMinutes(date)
  }

  static getInputDate(date: Date): string {
    return `${getYear(date)}-${DateTime.getPrettyMonth(date)}-${DateTime.getPrettyDay(date)}`
  }

  static getInputDateTimeLocal(date: Date): string {
    return `${DateTime.getInputDate(date)}T${DateTime.getHoursAndMinutes(date)}`
  }
}

const getYear = (date: Date) => String(date.getFullYear()).padStart(4, '0')

const formatters: Record<DateTimeFormat, (date: Date) => string> = {
  [DateTimeFormat.hoursMinutes]: DateTime.getHoursAndMinutes,
  [DateTimeFormat.hoursMinutesSeconds]: DateTime.getHoursMinutesSeconds,
  [DateTimeFormat.dayMonth]: DateTime.getDayAndMonth,
  [DateTimeFormat.dayMonthShortYear]: DateTime.getDayMonthShortYear,
  [DateTimeFormat.dayMonthYear]: DateTime.getDayMonthYear,
  [DateTimeFormat.dayMonthYearHoursMinutes]: DateTime.getDayMonthYearHoursMinutes,
  [DateTimeFormat.dayMonthHoursMinutes]: DateTime.getDayMonthHoursMinutes,
  [DateTimeFormat.minutesSeconds]: DateTime.getMinutesSeconds,
  [DateTimeFormat.inputDate]: DateTime.getInputDate,
  [DateTimeFormat.inputDateTimeLocal]: DateTime.getInputDateTimeLocal,
}
