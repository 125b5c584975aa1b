import { isNil, isRecord, isString } from '@/core/guards'

export type MetaRecord = Readonly<Record<string, string | undefined>>
/** A text for templates, or a list of which a script of the page is made for each element. */
export type MetaValue = string | readonly MetaRecord[]

export interface MetaParameter {
  value: MetaValue | null | undefined
  /** False leaves the values of components that were created earlier out of account. */
  unique?: boolean
  /** Joins the value with the one of a component that was created earlier, which it replaces otherwise. */
  merge?(earlier: MetaValue, value: MetaValue): MetaValue
}

export type MetaParameters = Readonly<Record<string, MetaValue | MetaParameter | null | undefined>>

/** For `merge`, where several components show parts of one list. */
export function joinMetaLists(earlier: MetaValue, value: MetaValue): MetaValue {
  return isString(earlier) || isString(value) ? value : [...earlier, ...value]
}

const isParameter = (entry: MetaValue | MetaParameter | null | undefined): entry is MetaParameter =>
  isRecord(entry) && 'value' in entry

/** Takes the records in the order in which their components were created. */
export function mergeMetaParameters(records: readonly MetaParameters[]): Readonly<Record<string, MetaValue>> {
  const merged = new Map<string, MetaValue>()
  for (const [name, entry] of records.flatMap((record) => Object.entries(record))) {
    const { value, unique = true, merge }: MetaParameter = isParameter(entry) ? entry : { value: entry }
    if (isNil(value)) continue
    const earlier = merged.get(name)
    const isJoined = unique && merge && earlier !== undefined && earlier !== value
    merged.set(name, isJoined ? merge(earlier, value) : value)
  }
  return Object.fromEntries(merged)
}
