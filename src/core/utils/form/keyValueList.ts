/** A form's entries as the server takes them: records (a phone) and booleans as they are, all else as strings. */
export function toKeyValueList(
  record: Readonly<Record<string, unknown>>,
): { key: string; value: object | boolean | string }[] {
  return Object.entries(record).flatMap(([key, value]) => {
    if (value === undefined) return []
    return { key, value: toSentValue(value) }
  })
}

function toSentValue(value: unknown): object | boolean | string {
  return typeof value === 'boolean' || (typeof value === 'object' && value !== null) ? value : String(value)
}
