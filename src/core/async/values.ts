/** For callbacks that must be given where there is nothing to do, as in `promise.catch(noop)`. */
export function noop(): void {}

export function objectKeys<Value extends object>(record: Value): (keyof Value & string)[] {
  return Object.keys(record) as (keyof Value & string)[]
}

/** NaN when the string begins with no digit of the radix; null for values that have no string form at all. */
export function parseIntSafe(text: unknown, radix = 10): number | null {
  try {
    return Number.parseInt(text as string, radix)
  } catch {
    return null
  }
}

/**
 * Names and values go in as they are: callers encode them first, and encoding here would do it twice.
 * Fields that have no plain string form are left out.
 */
export function buildQueryString(record: Readonly<Record<string, unknown>>): string {
  return Object.entries(record)
    .filter(([name, value]) => name !== '' && hasPlainText(value))
    .map(([name, value]) => (value === '' ? name : `${name}=${String(value)}`))
    .join('&')
}

function hasPlainText(value: unknown): boolean {
  return value === null || typeof value === 'string' || typeof value === 'boolean' || Number.isFinite(value)
}

/** By shape, not by class: files from the phone's plug-ins are made outside the page. */
export function isFile(value: unknown): value is File {
  if (typeof value !== 'object' || value === null) return false
  const file = value as Partial<File>
  return (
    file.name != null &&
    file.size != null &&
    file.type != null &&
    file.lastModified != null &&
    typeof file.slice === 'function'
  )
}
