import { isString } from '@/core/guards'

/** A form's entries as the server takes them: records (a phone) and booleans as they are, all else as strings. */
export function toKeyValueList(
  record: Readonly<Record<string, unknown>>,
): { key: string; value: object | boolean | string }[] {
  return Object.entries(record).flatMap(([key, value]) => {
    if (value === undefined) return []
    // The keyboard's suggestions end with a blank. A password may have one of its own.
    const isNameOrCode = isString(value) && /_(NAME|CODE)$/.test(key)
    return { key, value: isNameOrCode ? value.trim() : toSentValue(value) }
  })
}

function toSentValue(value: unknown): object | boolean | string {
  return typeof value === 'boolean' || (typeof value === 'object' && value !== null) ? value : String(value)
}
