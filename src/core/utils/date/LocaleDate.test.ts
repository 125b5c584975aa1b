import { afterEach, beforeEach, expect, it } from 'vitest'
import { LocaleDate } from '.'

const months = (march: string) => Array.from({ length: 12 }, (_, month) => ({ value: month === 2 ? march : '' }))
const march5 = new Date(2024, 2, 5)

beforeEach(() => {
  LocaleDate.setMonthFullNames(months('марта'))
  LocaleDate.setMonthShortNames(months('мар'))
})
afterEach(() => LocaleDate.setDefaultDatePatternGetter(() => 'DD MMMM yyyy'))

it.each([
  { pattern: undefined, full: '05 марта 2024', date: '05 марта', short: '05 мар' },
  { pattern: 'dd MMMM', full: '5 марта', date: '5 марта', short: '5 мар' },
  { pattern: 'yyyy-MM-DD', full: '2024-мар-05', date: 'мар-05', short: 'мар-05' },
  { pattern: 'dd.dd.yy', full: '5.dd.24', date: '5.dd', short: '5.dd' },
])('writes the pattern $pattern', ({ pattern, full, date, short }) => {
  const localeDate = LocaleDate.create(march5.getTime(), pattern)
  expect(localeDate.toFullLocaleDate()).toBe(full)
  expect(localeDate.toLocaleDate()).toBe(date)
  expect(localeDate.toLocaleShortDate()).toBe(short)
})

it('follows a change of the language', () => {
  const names = months('марта')
  LocaleDate.setMonthFullNames(names)
  const localeDate = new LocaleDate(march5)
  names[2] = { value: 'March' }
  expect(localeDate.toFullLocaleDate()).toBe('05 March 2024')
})

it('says which of its texts are missing', () => {
  LocaleDate.setDefaultDatePatternGetter(() => undefined)
  expect(() => new LocaleDate(march5)).toThrow('Date pattern is not set')
  expect(new LocaleDate(new Date(2024, 0, 5), 'dd MMMM').toFullLocaleDate()).toBe('5 ')
})
