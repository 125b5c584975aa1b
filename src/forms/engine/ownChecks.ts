// The checks that JSON Schema cannot express. They use the default texts alone.
import { isFile } from '@/core/async'
import { isArray } from '@/core/guards'
import type { FormUiSchemaField } from '@/core/utils/form'
import { isAllowedFileType, type InputFileTypeRecords } from '../core/values/file'
import type { LogOnce } from './logOnce'
import { hasWidget } from './readSchema'
import { FormWidget, type FormErrorTexts, type FormUiSchema, type FormValues } from './schema'

/**
 * What one run of the checks shares. `now` is in milliseconds since 1970, as `checkDate` compares
 * it with a UTC timestamp.
 */
export interface CheckContext {
  texts: FormErrorTexts
  now: number
  logOnce: LogOnce
}

/**
 * Months count from zero, so this is 2 January 1900: "1900-01-02" is accepted, "1900-01-01" is
 * not.
 */
const earliestDate = Date.UTC(1900, 0, 2)
const defaultLegalAge = 18

/** Midnight UTC of a day that exists. */
function readDate(input: string, logOnce: LogOnce): Date | undefined {
  const date = new Date(input)
  // The comparison is negated rather than turned into `<` because an unreadable date has the time
  // NaN, for which both comparisons are false. Such a date must leave here, since `toISOString`
  // throws on it.
  if (!/^\d{4}-\d\d-\d\d$/.test(input) || !(date.getTime() >= earliestDate)) return undefined
  // The 30th of February is read as a day in March.
  const dateFromInput = date.toISOString()
  const stringToCompareInput = dateFromInput.slice(0, 10)
  if (stringToCompareInput === input) return date
  logOnce('useFormValidator: invalid date', { input, dateFromInput, stringToCompareInput })
  return undefined
}

function checkDate(value: unknown, { options = {} }: FormUiSchemaField, { texts, now, logOnce }: CheckContext) {
  const date = readDate(String(value), logOnce)
  if (!date) return (options['isBirthday'] ? texts.DateUnderMinYear : texts.InvalidDate) || 'Invalid date'
  if (!options['isBirthday']) return undefined
  // A missing, zero or non-numeric age falls back to 18.
  const legalAge = Number(options['legalAge']) || defaultLegalAge
  // This changes `date` itself and returns the new timestamp. Born on 2000-02-29 with age 18, the
  // customer comes of age on 2018-03-01, as 2018 has no 29th of February. The day itself already
  // counts.
  const comesOfAge = date.setUTCFullYear(date.getUTCFullYear() + legalAge)
  return comesOfAge <= now ? undefined : `${texts.IsNotAnAdultStart} ${legalAge} ${texts.IsNotAnAdultEnd}`
}

/** One text for each file, empty for a good one and for a gap in the list. */
function checkFiles(value: unknown, entry: FormUiSchemaField, { texts }: CheckContext) {
  if (!isArray(value)) return undefined
  const fileTypes = (entry.options?.['fileTypes'] ?? {}) as InputFileTypeRecords
  const names = new Set<string>()
  const messages = value.map((file) => {
    if (!isFile(file)) return ''
    // The first file of a name passes and later ones are the repeats. A wrong format outranks a
    // repeat, yet the refused file's name is still remembered for those after it.
    const repeated = names.has(file.name) ? texts.IsFileAlreadyExists : ''
    const message = isAllowedFileType(fileTypes, file) ? repeated : texts.IsFileWrongFormat
    names.add(file.name)
    if (!message) return ''
    // The drop area has one line for the errors of all its files.
    return hasWidget(entry, FormWidget.FileDragAndDrop) ? `${message}: ${file.name}` : message
  })
  // A list of blanks is still truthy, so `runOwnChecks` would record it as an error.
  return messages.some(Boolean) ? messages : undefined
}

function checkCpf(value: unknown, { texts }: CheckContext) {
  // Tests the punctuated shape alone: "123.456.789-09" matches, "12345678909" does not.
  return /^\d{3}\.\d{3}\.\d{3}-\d{2}$/.test(String(value)) ? undefined : texts.format || 'invalid code'
}

function checkField(value: unknown, entry: FormUiSchemaField, context: CheckContext) {
  if (hasWidget(entry, FormWidget.Date)) return checkDate(value, entry, context)
  if (hasWidget(entry, FormWidget.FileMultiple, FormWidget.FileDragAndDrop)) return checkFiles(value, entry, context)
  return hasWidget(entry, FormWidget.CPFNumber) ? checkCpf(value, context) : undefined
}

export function runOwnChecks(values: FormValues, { fields = {} }: FormUiSchema, context: CheckContext) {
  const messages = new Map<string, string | string[]>()
  for (const [name, entry] of Object.entries(fields)) {
    // Falsy values are skipped, so an empty field gets no message here. An empty file list does
    // reach `checkFiles`, which finds nothing in it to report.
    const message = values[name] ? checkField(values[name], entry, context) : undefined
    if (message) messages.set(name, message)
  }
  return messages
}
