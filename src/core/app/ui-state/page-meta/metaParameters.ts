import { isNil, isRecord, isString } from '@/core/guards'

export type MetaRecord = Readonly<Record<string, string | undefined>>
/** A string for templates, or a list: the page gets a script for each of its elements. */
export type MetaValue = string | readonly MetaRecord[]

export interface MetaParameter {
  value: MetaValue | null | undefined
  /** False ignores the values of components that were created earlier. */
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

function mergeParameter(records: readonly MetaParameters[], name: string): MetaValue | undefined {
  let merged: MetaValue | undefined
  for (const record of records) {
    const entry = Object.hasOwn(record, name) ? record[name] : undefined
    const { value, unique = true, merge }: MetaParameter = isParameter(entry) ? entry : { value: entry }
    if (isNil(value)) continue
    merged = unique && merge && merged !== undefined && merged !== value ? merge(merged, value) : value
  }
  return merged
}

/**
 * Takes the records in the order in which their components were created. A parameter is read only when a template names
 * it, so one whose `value` is a getter costs nothing until then.
 */
export function mergeMetaParameters(records: readonly MetaParameters[]): Readonly<Record<string, MetaValue>> {
  const merged = {}
  for (const name of new Set(records.flatMap((record) => Object.keys(record)))) {
    Object.defineProperty(merged, name, { enumerable: true, get: () => mergeParameter(records, name) })
  }
  return merged
}
