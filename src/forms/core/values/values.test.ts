/*
 * Checks the pure helpers that turn what a customer types into stored values: amounts, dates, file
 * names and SMS codes. Tables of rows hold the input and the expected result, so a new case is
 * mostly a new row. The amount tests also depend on a shared money format provider, which each of
 * them sets twice and then puts back.
 */
import { expect, it, onTestFinished } from 'vitest'
import { provideMoneyFormat } from '@/ui-kit/media/moneyFormat'
import { padSmsCodeCells } from './code'
import { clampTimestamp, dateDigitsToIsoDate, isoDateToDateDigits, TimestampRounding } from './date'
import { finishDecimalValue, getNextDecimalValue } from './decimal'
import {
  defaultFileTypes,
  getFileKind,
  isAllowedFileType,
  isImageFileType,
  shortenFileName,
  splitFileName,
} from './file'

/**
 * One amount in two notations. In the first a comma stands before decimals, in the second between
 * thousands, so "20,000" is refused under the first and read as 20000 under the second.
 */
const inRussian = '1 000 ₽'
const inEnglish = '₽ 1,000'

// Zeros depend on how the text changed: "05" becomes "5" after "0", because a digit was added, but
// stays "05" after "105", because a digit was deleted. An input that can't be read leaves the
// current value as it was.
it.each([
  ['0', '05', '5', 0],
  ['0', '00', '0', 0],
  ['12', '12a', '12', 0],
  ['105', '05', '05', 0],
  ['1000.50', '000.50', '000.50', 2],
  ['050', '05', '05', 0],
  ['050', '050', '050', 0],
  ['05', '053', '53', 0],
  ['000', '000,', '0.', 2],
  ['1234', '05', '1234', 0],
  ['', '', '', 0],
  ['12', '₽', '12', 0],
  ['', ',', '', 0],
  ['', ',', '0.', 2],
  ['1.5', '.5', '0.5', 2],
  ['0.5', '02.5', '2.5', 2],
  ['1.55', '1.555', '1.55', 2],
  ['1000.', '1000.5', '1000.', 0],
  ['100050', '1000,50', '1000.', 0, '1000,50'],
  ['', '1 000 ₽', '1000', 0],
  ['', '1\u00a0234\u202f567,50 руб.', '1234567.50', 2],
  ['', '₽ 1,234.50', '1234.50', 2],
  ['500', '₽ 1,234.50', '500', 0],
  ['500', '1 234,50', '500', 0],
  ['1000.', '1 234,50', '1000.', 0],
  ['500', '0,50', '500', 0],
  ['500', '1 234,00 ₽', '1234.', 0],
  ['1,5', '1,50', '1.', 0, '1,50'],
  ['12,34', '1,34', '1.', 0, '1,34'],
  ['', '1,234,567 RUB', '1234567', 0],
  ['7', '-5', '7', 2],
  ['7', '1 2', '7', 2],
  ['7', '10 000–50 000 ₽', '7', 2],
  ['7', '1.234', '7', 2],
  ['7', '1e5', '7', 2],
  ['7', '1000,5', '1000.5', 2, '1000,5'],
  ['7', '1 000,50', '1000.50', 2],
  ['7', '20,000', '7', 2, '20000'],
  ['7', '20,000', '7', 0, '20000'],
  ['7', '20,00', '20.', 0, '20,00'],
  ['7', '0,50', '0.50', 2],
  ['7', '0,500', '7', 2],
  ['7', '1234,567', '7', 2, '1234567'],
  ['7', '1,2345', '7', 2],
])('a field with "%s" that is given "%s" holds "%s" (decimals: %i), in English "%s"', (...row) => {
  // A row without a fifth value expects the same result in both notations.
  const [currentValue, input, russian, maximumFractionDigits, english = russian] = row
  const edit = { currentValue, input, maximumFractionDigits }
  const before = provideMoneyFormat(() => inRussian)
  // The earlier provider comes back even if an expectation fails, so the format can't leak into
  // other tests.
  onTestFinished(() => void provideMoneyFormat(before))
  expect(getNextDecimalValue(edit)).toBe(russian)
  provideMoneyFormat(() => inEnglish)
  expect(getNextDecimalValue(edit)).toBe(english)
})

// Leading zeros are tolerated during typing and go only here: "000.50" becomes "0.50", while "000"
// has no other digit and stays.
it.each([
  ['050', '50', 0],
  ['050.', '50', 0],
  ['000.50', '0.50', 2],
  ['000', '000', 0],
  ['0', '0', 0],
])('tells the owner of a field with "%s" of "%s" (decimals: %i)', (text, amount, maximumFractionDigits) => {
  expect(finishDecimalValue(text, maximumFractionDigits)).toBe(amount)
})

// Four digits are a day and a month without a year, so "3101" gives "01-31".
it.each([
  ['31012024', '2024-01-31'],
  ['3101', '01-31'],
  ['', ''],
])('the digits "%s" are the date "%s", and back', (digits, date) => {
  expect(dateDigitsToIsoDate(digits)).toBe(date)
  expect(isoDateToDateDigits(date)).toBe(digits)
})

it('rounds a timestamp to its day, but never past a limit', () => {
  // Months count from zero, so these are hours of 5 March in local time unless another day is
  // given.
  const at = (hour: number, day = 5) => new Date(2024, 2, day, hour).getTime()
  expect(clampTimestamp(at(12), 0, at(18), TimestampRounding.DayEnd)).toBe(at(18))
  // An upper limit of 0 counts as no limit: the result is the last millisecond of 5 March.
  expect(clampTimestamp(at(12), 0, 0, TimestampRounding.DayEnd)).toBe(at(0, 6) - 1)
  // The start of 1 March lies before the lower limit, which therefore wins.
  expect(clampTimestamp(at(12, 1), at(9), undefined, TimestampRounding.DayStart)).toBe(at(9))
})

// Kind and permission are judged separately: "photojpg" is an image by kind but not allowed, "jpg"
// the reverse. "constructor" guards against finding a member that plain objects inherit.
it.each([
  { name: 'scan.final.JPG', kind: 'Image', isAllowed: true, isImage: true },
  { name: 'x.PDF', kind: 'Pdf', isAllowed: true, isImage: false },
  { name: 'clip.3gpp', kind: 'Video', isAllowed: false, isImage: false },
  { name: 'photojpg', kind: 'Image', isAllowed: false, isImage: false },
  { name: 'jpg', kind: 'Other', isAllowed: true, isImage: true },
  { name: 'a.constructor', kind: 'Other', isAllowed: false, isImage: false },
])('knows the file $name', ({ name, ...expected }) => {
  expect({
    kind: getFileKind(name),
    isAllowed: isAllowedFileType(defaultFileTypes, { name }),
    isImage: isImageFileType(defaultFileTypes, { name }),
  }).toEqual(expected)
  // With no types listed, any of these names is allowed.
  expect(isAllowedFileType({}, { name })).toBe(true)
})

it('splits and shortens file names', () => {
  expect(splitFileName('archive.tar.gz')).toEqual({ name: 'archive.tar', extention: '.gz' })
  expect(splitFileName('notes.')).toEqual({ name: 'notes', extention: '' })
  // Twelve characters, three dots, then the extension with its own dot, hence four dots in a row.
  expect(shortenFileName('very_long_file_name_here.pdf')).toBe('very_long_fi....pdf')
  expect(shortenFileName('abcdefghijklmnopqrstu')).toBe('abcdefghijkl...u')
  expect(shortenFileName('eighteen_signs.pdf')).toBe('eighteen_signs.pdf')
})

it('lays a code into its cells', () => {
  // A space holds an empty cell, so "4" keeps the fourth place; the rest is filled up to six.
  expect(padSmsCodeCells('12 4')).toEqual(['1', '2', '', '4', '', ''])
  expect(padSmsCodeCells(['1', '2', '3'], 2)).toEqual(['1', '2'])
})
