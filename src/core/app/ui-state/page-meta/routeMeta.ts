import { isArray, isObject, isOptionalString, isRecordOf, isString } from '@/core/guards'
import { logger } from '@/core/logging'
import type { MetaRecord } from './metaParameters'

type Entry<Names extends string> = MetaRecord & Readonly<Record<Names, string>>

/** The templates of a route, without those that cannot be used. */
export interface RouteMeta {
  title: string | undefined
  tags: readonly Entry<'name'>[]
  scripts: readonly Entry<'type' | 'vmid'>[]
}

/** The server's editors write these scripts. Of any other type the web view might run one. */
const dataTypes = new Set(['application/ld+json', 'application/json'])

const isMetaRecord = (value: unknown): value is MetaRecord => !isArray(value) && isRecordOf([isOptionalString], value)

function readEntries<Names extends string>(list: unknown, names: readonly Names[], warning: string): Entry<Names>[] {
  if (!isArray(list)) return []
  return list.filter((entry): entry is Entry<Names> => {
    if (isMetaRecord(entry) && names.every((name) => isString(entry[name]))) return true
    logger.warn(warning, entry)
    return false
  })
}

/** `metaInfo` is what the server says of a route. */
export function readRouteMeta(metaInfo: unknown): RouteMeta {
  const { title, meta, script } = isObject(metaInfo) ? metaInfo : {}
  const first = isArray(title) ? title[0] : title
  const scripts = readEntries(script, ['type', 'vmid'], 'Unexpected meta script property value')
  return {
    title: isMetaRecord(first) ? first['content'] : isString(first) ? first : undefined,
    tags: readEntries(meta, ['name'], 'Unexpected meta property value'),
    scripts: scripts.filter(({ type }) => dataTypes.has(type.trim().toLowerCase())),
  }
}
