/**
 * What of an error, a record or a string may leave the page: for the log server, the error reporter, local storage and
 * the console of a customer. Everything that goes there passes this file first, because errors carry what customers
 * typed: passwords, one-time codes, card numbers.
 */

const hidden = '[hidden]'

/** Enough for any useful record; a logged store or component would otherwise drag the whole application along. */
const maxValues = 2_000

const secretName =
  /passw|passcode|passport|pincode|token|ticket|captchaanswer|secret|credential|cookie|authori[sz]ation|cardnumber|cardholder|birthda(?:te|y)|disposablekeys/
const secretWords = new Set(
  'body headers variables pwd pin pan cvc cvc2 cvv cvv2 otp qr hash uid inn expiration holder'.split(' '),
)
/** "errorCode" tells what happened, "smsCode" opens an account. */
const openCodes = new Set(['error', 'result', 'status', 'country', 'currency', 'language', 'iso'])
const errorCode = /^(?:[A-Z]+(?:_[A-Z\d]+)+|-?\d{1,3})$/

function isSecret(name: string, value: unknown): boolean {
  if (value === null || value === undefined || typeof value === 'boolean') return false
  const words = name
    .replace(/([a-z\d])([A-Z])/g, '$1 $2')
    .toLowerCase()
    .split(/[^a-z\d]+/)
  if (secretName.test(words.join('')) || words.some((word) => secretWords.has(word))) return true
  const [kind, last] = ['', ...words].slice(-2)
  if (!/^codes?$/.test(last ?? '') || openCodes.has(kind ?? '')) return false
  return !((typeof value === 'string' || typeof value === 'number') && errorCode.test(`${value}`))
}

const secretRoutes =
  /((?:\/|%2F)(?:reset-pin-code|pwdreset|pwdresetapp|verify-email|untrusted-device)(?:\/|%2F))[^?#\s"']+/gi
const secretParameters =
  /((?:[?&]|%3F|%26)(?:[\w-]*token|[\w-]*ticket|uid|code|state|hash|[\w-]*password)(?:=|%3D))(?:(?!%26|%23)[^&#\s"'])+/gi
const secretAssignments =
  /(\b\w*(?:password|token|ticket|secret|pincode)["']?\s*[:=]\s*)(?:"[^"]*"|'[^']*'|[^\s"',;&#}]+)/gi
/** A name and its value inside a text, such as a record that an error message quotes. */
const quotedFields = /("(\w+)"\s*:\s*)(?:"((?:[^"\\]|\\.)*)"|(-?\d[\d.]*))/g
const longNumbers = /\b[2-6]\d{3}(?:[ -]?\d{4}){3}\d{0,3}\b/g

/** The check digit tells card numbers from most other long numbers. */
function hideCardNumber(number: string): string {
  const sum = Array.from(number.replace(/\D/g, ''))
    .reverse()
    .reduce((total, digit, place) => {
      const value = Number(digit) * (place % 2 === 0 ? 1 : 2)
      return total + (value > 9 ? value - 9 : value)
    }, 0)
  return sum % 10 === 0 ? hidden : number
}

export function toLogText(text: string): string {
  if (/^\s*[[{]/.test(text)) {
    try {
      return JSON.stringify(toLogData(JSON.parse(text)))
    } catch {
      // It only looks like a record.
    }
  }
  return text
    .replace(quotedFields, (field, start: string, name: string, string?: string, number?: string) =>
      isSecret(name, string ?? number) ? `${start}${hidden}` : field,
    )
    .replace(secretAssignments, `$1${hidden}`)
    .replace(secretParameters, '$1')
    .replace(secretRoutes, '$1')
    .replace(longNumbers, hideCardNumber)
}

function copyNumber(number: number): number | string {
  const text = String(number)
  return Number.isFinite(number) && toLogText(text) === text ? number : toLogText(text)
}

/** Of a request and its answer only this is told, whatever else the objects hold. */
function describeExchange(exchange: object): Record<string, unknown> {
  const { method, url, status, operationNames } = exchange as Record<string, unknown>
  return { method, url: typeof url === 'string' ? url.replace(/[?#].*$/s, '') : undefined, status, operationNames }
}

function fieldsOf(value: object): Record<string, unknown> {
  if (value instanceof Error) {
    if ('getSerializable' in value && typeof value.getSerializable === 'function') {
      return value.getSerializable() as Record<string, unknown>
    }
    return {
      name: value.name,
      message: value.message,
      stack: value.stack,
      ...Object.fromEntries(Object.entries(value)),
    }
  }
  if (value instanceof Map) return Object.fromEntries(value) as Record<string, unknown>
  return value as Record<string, unknown>
}

/**
 * A copy that can always be written as JSON: secrets hidden, requests and answers shortened, cycles cut.
 * An error becomes the record of its own `getSerializable`, or of its name, message, stack and data.
 */
export function toLogData(value: unknown): unknown {
  let valuesLeft = maxValues

  function copy(value: unknown, above: readonly object[]): unknown {
    try {
      return copyReadable(value, above)
    } catch {
      // A getter of somebody's object failed; the log must not fail with it.
      return '[unreadable]'
    }
  }

  function copyReadable(value: unknown, above: readonly object[]): unknown {
    if (typeof value === 'string') return toLogText(value)
    if (typeof value === 'number') return copyNumber(value)
    if (typeof value === 'bigint') return String(value)
    if (typeof value === 'function' || typeof value === 'symbol') return undefined
    if (typeof value !== 'object' || value === null) return value
    if (above.includes(value)) return '[circular]'

    const path = [...above, value]
    if (value instanceof Request || value instanceof Response) return copy(describeExchange(value), path)
    if (Array.isArray(value) || value instanceof Set) return copyList([...value], path)
    if (!(value instanceof Error) && 'toJSON' in value && typeof value.toJSON === 'function') {
      return copy(value.toJSON(), path)
    }
    return copyFields(fieldsOf(value), value instanceof Error, path)
  }

  function copyList(list: readonly unknown[], path: readonly object[]): unknown[] {
    return list.slice(0, Math.max(valuesLeft, 0)).map((item) => {
      valuesLeft -= 1
      return copy(item, path)
    })
  }

  function copyFields(fields: Record<string, unknown>, isError: boolean, path: readonly object[]) {
    const result: Record<string, unknown> = {}
    for (const [name, field] of Object.entries(fields)) {
      if (valuesLeft <= 0) break
      valuesLeft -= 1
      const isExchange = (name === 'request' || name === 'response') && typeof field === 'object' && field !== null
      // An error's own code names the failure.
      const isOpen = isError && name === 'code'
      // Forms travel as lists of pairs, in which the key says what the value is.
      const meaning = name === 'value' && typeof fields['key'] === 'string' ? fields['key'] : name
      if (isExchange) result[name] = copy(describeExchange(field), path)
      else result[name] = !isOpen && isSecret(meaning, field) ? hidden : copy(field, path)
    }
    return result
  }

  return copy(value, [])
}
