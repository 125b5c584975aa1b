import { type Guard, type GuardTest, isArray, isObject } from './plain'

export function isArrayOf<T>(guard: Guard<T>, value: unknown): value is T[]
export function isArrayOf(guard: GuardTest, value: unknown): value is unknown[]
export function isArrayOf(guard: GuardTest, value: unknown): value is unknown[] {
  return isArray(value) && value.every((item) => guard(item))
}

export function arrayOfGuard<T>(guard: Guard<T>): Guard<T[]>
export function arrayOfGuard(guard: GuardTest): Guard<unknown[]>
export function arrayOfGuard(guard: GuardTest): Guard<unknown[]> {
  return (value): value is unknown[] => isArrayOf(guard, value)
}

/** Every own field passes at least one of the guards. */
export function isRecordOf<T>(guards: readonly Guard<T>[], value: unknown): value is Record<string, T>
export function isRecordOf(guards: readonly GuardTest[], value: unknown): value is Record<string, unknown>
export function isRecordOf(guards: readonly GuardTest[], value: unknown): value is Record<string, unknown> {
  return isObject(value) && Object.values(value).every((field) => guards.some((guard) => guard(field)))
}

type Enumeration = Readonly<Record<string, string | number>>

/** TypeScript also maps the values of numeric members back to their names; those names are no values. */
function valuesOf(enumeration: Enumeration): (string | number)[] {
  return Object.entries(enumeration)
    .filter(([key, value]) => enumeration[value] !== Number(key))
    .map(([, value]) => value)
}

export function enumValueGuard<E extends Enumeration>(enumeration: E): Guard<E[keyof E]> {
  const values = new Set<unknown>(valuesOf(enumeration))
  return (value): value is E[keyof E] => values.has(value)
}

/** Passes what has the type of the members, so a string that the server invents tomorrow passes as well. */
export function enumValueTypeGuard<E extends Enumeration>(enumeration: E): Guard<E[keyof E]> {
  const type = typeof valuesOf(enumeration)[0]
  return (value): value is E[keyof E] => typeof value === type
}
