import { type GuardTest, isObject } from './plain'

/** A field passes with its guard, or with any guard of its list. */
export type GuardMap = Readonly<Record<string, GuardTest | readonly GuardTest[]>>
/** A field passes with any alternative of its list; an alternative that is a list needs all its guards to pass. */
export type StrictGuardMap = Readonly<Record<string, readonly (GuardTest | readonly GuardTest[])[]>>

type Guarded<Test> = Test extends ((value: unknown) => value is infer T) ? T : unknown
type Alternatives<Tests> = Tests extends readonly (infer Test)[] ? Guarded<Test> : Guarded<Tests>
type GuardedRecord<Map> = { [Key in keyof Map]: Alternatives<Map[Key]> }

/** Tells on the console which field failed. Fields without a guard are allowed. */
export function isValidObject<Map extends GuardMap>(
  value: unknown,
  guardMap: Map,
  { silent = false }: { silent?: boolean } = {},
): value is GuardedRecord<Map> {
  if (!isObject(value)) return false
  for (const [key, guards] of Object.entries<GuardTest | readonly GuardTest[]>(guardMap)) {
    const field = value[key]
    const isList = typeof guards !== 'function'
    if (isList ? guards.some((guard) => guard(field)) : guards(field)) continue
    if (!silent) {
      console.groupCollapsed(`All guards failed for key=${key}`)
      console.log('key', key)
      console.log('value', field)
      console.log('target', value)
      console.log(isList ? 'guards' : 'guard', guards)
      console.groupEnd()
    }
    return false
  }
  return true
}

/** As `isValidObject`, but a field without guards fails the object. */
export function isValidObjectStrict<Map extends StrictGuardMap>(
  value: unknown,
  guardMap: Map,
  silent = false,
): value is GuardedRecord<Map> {
  if (!isObject(value)) return false
  const unexpected = Object.keys(value).filter((key) => !Object.hasOwn(guardMap, key))
  if (unexpected.length > 0) {
    if (!silent) console.warn('Unexpected key:', ...unexpected)
    return false
  }
  for (const [key, alternatives] of Object.entries(guardMap)) {
    const field = value[key]
    const passes = alternatives.some((alternative) =>
      typeof alternative === 'function' ? alternative(field) : alternative.every((guard) => guard(field)),
    )
    if (passes) continue
    if (!silent) {
      console.groupCollapsed('Invalid field', key, field)
      console.log('target', value)
      console.groupEnd()
    }
    return false
  }
  return true
}
