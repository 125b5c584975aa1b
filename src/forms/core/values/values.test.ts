import { expect, it } from 'vitest'
import { padSmsCodeCells } from './code'
import { clampTimestamp, dateDigitsToIsoDate, isoDateToDateDigits, TimestampRounding } from './date'
import { getNextDecimalValue, isValidDecimalInput, normalizeAmountInput, normalizeDigitsInput } from './decimal'
import {
  defaultFileTypes,
  getFileKind,
  isAllowedFileType,
  isImageFileType,
  shortenFileName,
  splitFileName,
} from './file'

it.each([
  ['', 0, true],
  ['0', 0, true],
  ['05', 0, false],
  ['.5', 2, false],
  ['1.', 0, true],
  ['1.5', 0, false],
  ['1.', 2, true],
  ['0.5', 1, true],
  ['1.55', 1, false],
  ['1,5', 2, false],
  ['1.2.3', 2, false],
  ['+1', 2, false],
])('"%s" with %i fraction digits is a decimal entry: %s', (text, digits, isValid) => {
  expect(isValidDecimalInput(text, digits)).toBe(isValid)
})

it.each([
  ['0', '05', '5'],
  ['0', '00', '0'],
  ['12', '12a', '12'],
  ['105', '05', '105'],
  ['', ',', ''],
  ['', ',', '0.', 2],
  ['1.5', '.5', '0.5', 2],
  ['0.5', '02.5', '2.5', 2],
])('a field with "%s" that is given "%s" holds "%s"', (currentValue, input, next, maximumFractionDigits = 0) => {
  expect(getNextDecimalValue({ currentValue, input, maximumFractionDigits })).toBe(next)
})

it.each([
  ['00012,345', '012,34'],
  ['12..', '12'],
  ['12.', '12.'],
  ['12a..', '12'],
  ['1 500.2.5 ₽', '1500.2'],
  ['123456789012345', '123456789012'],
])('cleans the amount "%s" to "%s"', (text, cleaned) => {
  expect(normalizeAmountInput(text)).toBe(cleaned)
})

it.each([
  ['001 500 ₽', '01500'],
  ['1 500,75', '1500,'],
  [',5', '5'],
])('cleans the whole amount "%s" to "%s"', (text, cleaned) => {
  expect(normalizeDigitsInput(text)).toBe(cleaned)
})

it.each([
  ['31012024', '2024-01-31'],
  ['3101', '01-31'],
  ['', ''],
])('the digits "%s" are the date "%s", and back', (digits, date) => {
  expect(dateDigitsToIsoDate(digits)).toBe(date)
  expect(isoDateToDateDigits(date)).toBe(digits)
})

it('rounds a timestamp to its day, but never past a limit', () => {
  const at = (hour: number, day = 5) => new Date(2024, 2, day, hour).getTime()
  expect(clampTimestamp(at(12), 0, at(18), TimestampRounding.DayEnd)).toBe(at(18))
  expect(clampTimestamp(at(12), 0, 0, TimestampRounding.DayEnd)).toBe(at(0, 6) - 1)
  expect(clampTimestamp(at(12, 1), at(9), undefined, TimestampRounding.DayStart)).toBe(at(9))
})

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
  expect(isAllowedFileType({}, { name })).toBe(true)
})

it('splits and shortens file names', () => {
  expect(splitFileName('archive.tar.gz')).toEqual({ name: 'archive.tar', extention: '.gz' })
  expect(splitFileName('notes.')).toEqual({ name: 'notes', extention: '' })
  expect(shortenFileName('very_long_file_name_here.pdf')).toBe('very_long_fi....pdf')
  expect(shortenFileName('abcdefghijklmnopqrstu')).toBe('abcdefghijkl...u')
  expect(shortenFileName('eighteen_signs.pdf')).toBe('eighteen_signs.pdf')
})

it('lays a code into its cells', () => {
  expect(padSmsCodeCells('12 4')).toEqual(['1', '2', '', '4', '', ''])
  expect(padSmsCodeCells(['1', '2', '3'], 2)).toEqual(['1', '2'])
})
