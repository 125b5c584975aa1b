import { isFile } from '@/core/async'
import { isArray, isBoolean, isRecord, isString } from '@/core/guards'
import { logger } from '@/core/logging'
import { toBoolean, type FormSchema, type FormUiSchemaField } from '@/core/utils/form'
import { entryOf, enumOf, hasChildren, hasWidget, isItemIndex, kindOf, propertiesOf, splitPath } from './readSchema'
import { FormWidget, type FormUiSchema, type FormValues } from './schema'

export type ValuesByPath = ReadonlyMap<string, unknown>

/** With a position from the start, both positions are answers; a switch without one is missing until it is on. */
export const isSwitchWithDefault = (entry: FormUiSchemaField): boolean =>
  hasWidget(entry, FormWidget.Switch) && isString(entry.default) && entry.default !== ''

/** The server writes the position of a switch as a text, and a tap makes it a boolean, whatever the schema says. */
export function readSwitch(value: unknown, { type }: FormSchema, entry: FormUiSchemaField): unknown {
  if (!isSwitchWithDefault(entry) || !(isBoolean(value) || isString(value))) return value
  const kind = String(type).toLowerCase()
  if (kind.includes('boolean')) return toBoolean(value)
  return kind.includes('string') ? String(value) : value
}

/** Only a text or a tick can be a default. A choice without a title has no empty state, so it takes its first value. */
export function readDefaults(schema: FormSchema, uiSchema: FormUiSchema): ValuesByPath {
  const defaults = new Map<string, unknown>()
  for (const [name, property] of propertiesOf(schema)) {
    const entry = uiSchema.fields?.[name]
    if (!entry) continue
    if (hasChildren(property)) {
      for (const [child, childProperty] of propertiesOf(property)) {
        const value = entryOf(uiSchema, child).default || enumOf(childProperty)?.[0]
        if (value && isString(value)) defaults.set(`${name}/${child}`, value)
      }
    } else if (kindOf(property) === 'plain') {
      const value = entry.default || (entry.title ? undefined : enumOf(property)?.[0])
      if (value === true || (value && isString(value))) defaults.set(name, readSwitch(value, property, entry))
    }
  }
  return defaults
}

/** All empty values are the same, and so are files of one name. */
export function differs(one: unknown, other: unknown): boolean {
  if (isFile(one) && isFile(other)) return one.name !== other.name
  return one && other ? one !== other : Boolean(one) !== Boolean(other)
}

/** Not a file, which is an object too. */
export const isPlainRecord = (value: unknown): value is Record<string, unknown> =>
  isRecord(value) && Object.getPrototypeOf(value) === Object.prototype

/** A copy of the list with that item; missing items below it are null. */
export const withItem = <Item>(list: readonly Item[], index: number, item: Item) =>
  Array.from({ length: Math.max(list.length, index + 1) }, (_, place) =>
    place === index ? item : (list[place] ?? null),
  )

/** Screens write into the output that they get, which must not reach the form. */
export function copyValue<Value>(value: Value): Value {
  if (isArray(value)) return [...value] as Value
  return isPlainRecord(value) ? { ...value } : value
}

function mergeValue(held: unknown, path: string, value: unknown): unknown {
  if (path.split('/').length > 2) {
    logger.error('Form: error in margeFormDataMap, unexpected path length', { dataPath: path })
    throw new Error('incorrect pathFragments length')
  }
  const { member } = splitPath(path)
  if (member === undefined) return held ?? copyValue(value)
  if (isItemIndex(member)) return withItem(isArray(held) ? held : [], Number(member), value)
  return { ...(isPlainRecord(held) && held), [member]: value }
}

/** The data as the schema describes it. Object and array fields are there even while they are empty. */
export function nestValues(values: ValuesByPath, schema: FormSchema): FormValues {
  const fields = new Map<string, unknown>()
  for (const [path, value] of values) {
    const { field } = splitPath(path)
    fields.set(field, mergeValue(fields.get(field), path, value))
  }
  const containers = propertiesOf(schema).flatMap(([name, property]): [string, unknown][] => {
    if (hasChildren(property)) return [[name, {}]]
    return kindOf(property) === 'array' ? [[name, []]] : []
  })
  return Object.fromEntries([...containers, ...fields])
}
