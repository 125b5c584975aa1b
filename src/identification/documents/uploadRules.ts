import type { GetCustomerVerifyDataData } from '@/api'
import { defaultFileTypes, InputFileType, type InputFileTypeRecords } from '@/forms/core/values/file'

export type DocVerifyData = NonNullable<GetCustomerVerifyDataData['verifyData']>

/** The reasons that the page knows; the server may name others. */
export enum DocumentReasonId {
  PURSE_CHANGE = '2',
  EMAIL_CHANGE = '3',
  PHONE_NUMBER_CHANGE = '4',
  OTHER = '7',
  IDENTIFICATION = '9',
  INN_SET = '10',
}

export interface SizeLimit {
  /** The extension. */
  name: string
  /** In megabytes. */
  value: string | undefined
}

const reasonsWithComment: readonly string[] = [
  DocumentReasonId.PURSE_CHANGE,
  DocumentReasonId.EMAIL_CHANGE,
  DocumentReasonId.PHONE_NUMBER_CHANGE,
]

export const needsComment = (reason: string) => reasonsWithComment.includes(reason)

/** The server's text only looks like JSON: `{"pdf":10,*:5}`. */
export function readSizeLimits(formats: readonly string[], maxExtensionSize: string): SizeLimit[] {
  if (!maxExtensionSize) return []
  const entries = maxExtensionSize.replace(/["{}]/g, '').split(',')
  const limits = new Map(entries.map((entry) => entry.split(':')).map(([name, value]) => [name, value]))
  return formats.map((name) => ({ name, value: limits.get(name) ?? limits.get('*') }))
}

/** "5 MB (jpg, png), 10 MB (pdf)". */
export function describeSizeLimits(limits: readonly SizeLimit[], unit: string): string {
  // A record lists keys that are whole numbers first and rising, which is the order wanted.
  const groups: Record<string, string[]> = {}
  for (const { name, value } of limits) if (value) (groups[value] ??= []).push(name)
  return Object.entries(groups)
    .map(([value, names]) => `${value}${unit} (${names.join(', ')})`)
    .join(', ')
}

/** The last one only. A file whose media type does not end in an extension (MP4) is left to the server. */
export function findOversizedFile(files: readonly File[], limits: readonly SizeLimit[]): File | undefined {
  const isOversized = ({ type, size }: File) => {
    const limit = limits.find(({ name }) => name === /[a-z]*$/.exec(type)?.[0])?.value
    return limit !== undefined && size > Number.parseInt(limit, 10) * 1_000_000
  }
  return files.filter(isOversized).at(-1)
}

export function toFileTypes(formats: readonly string[]): InputFileTypeRecords {
  return Object.fromEntries(
    formats.map((format) => [format, defaultFileTypes[format] ?? { type: InputFileType.Other }]),
  )
}
