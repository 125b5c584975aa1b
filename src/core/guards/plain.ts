/** A test of a value whose type is not known. It never fails and never changes the value. */
export type Guard<T = unknown> = (value: unknown) => value is T
/** A guard, or a plain predicate that narrows no type. */
export type GuardTest = (value: unknown) => boolean

export function isString(value: unknown): value is string {
  return typeof value === 'string'
}

export function isNumber(value: unknown): value is number {
  return typeof value === 'number' && !Number.isNaN(value)
}

export function isBoolean(value: unknown): value is boolean {
  return typeof value === 'boolean'
}

export function isFunction(value: unknown): value is (...args: unknown[]) => unknown {
  return typeof value === 'function'
}

export function isArray(value: unknown): value is unknown[] {
  return Array.isArray(value)
}

/** Lists and errors are objects too. The fields of a value of unknown type can be read afterwards, as unknown. */
export function isObject<T>(value: T): value is T & (object extends T ? Record<string, unknown> : object) {
  return typeof value === 'object' && value !== null
}

/** An object as JSON has them: no array and not null. */
export function isRecord(value: unknown): value is Record<string, unknown> {
  return isObject(value) && !isArray(value)
}

export function isUndefined(value: unknown): value is undefined {
  return value === undefined
}

export function isNull(value: unknown): value is null {
  return value === null
}

export function isNil(value: unknown): value is null | undefined {
  return value === null || value === undefined
}

/** Only null fails; an absent value passes. */
export function isNotNull<T>(value: T): value is Exclude<T, null> {
  return value !== null
}

export function isOptionalString(value: unknown): value is string | undefined {
  return isUndefined(value) || isString(value)
}

export function isOptionalNumber(value: unknown): value is number | undefined {
  return isUndefined(value) || isNumber(value)
}

export function isOptionalBoolean(value: unknown): value is boolean | undefined {
  return isUndefined(value) || isBoolean(value)
}

export function isOptionalArray(value: unknown): value is unknown[] | undefined {
  return isUndefined(value) || isArray(value)
}

export function isStringOrNull(value: unknown): value is string | null {
  return isNull(value) || isString(value)
}

export function isArrayOfStrings(value: unknown): value is string[] {
  return isArray(value) && value.every(isString)
}

export function isError(value: unknown): value is Error {
  return value instanceof Error
}

function isBareRecord(value: object): boolean {
  const prototype: unknown = Object.getPrototypeOf(value)
  return prototype === Object.prototype || prototype === null
}

/** Nothing, "", {}, [] and whatever says that its size or length is 0. Numbers, booleans and functions never are. */
export function isEmpty(value: unknown): boolean {
  if (isNil(value) || value === '') return true
  if (!isObject(value)) return false
  if (isBareRecord(value) && Object.keys(value).length === 0) return true
  return value['size'] === 0 || value['length'] === 0
}
