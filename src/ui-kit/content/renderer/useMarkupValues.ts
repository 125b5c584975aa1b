import { inject, unref } from 'vue'
import { useI18n, type Translate } from '@/core/app/i18n'
import { ButtonKind, Color, IconName, IconSize, Tag } from '../../enums'
import { isWritable, type MarkupValue } from './values'

export type ReadValue = (value: MarkupValue) => unknown

const enumerations = { IconName, Color, IconSize, ButtonKind, Tag }

/** A member of a record; what every object inherits is no member, and functions are none either. */
function readMember(record: unknown, name: string): unknown {
  const held = unref(record)
  if (typeof held !== 'object' || held === null || name in Object.prototype) return undefined
  const member: unknown = unref((held as Record<string, unknown>)[name])
  return typeof member === 'function' ? undefined : member
}

/**
 * What the values of a text are worth in the place where it stands. Whatever is drawn with the answers follows them:
 * translations arrive late, and the page around may change what it offers.
 */
export function useMarkupValues(): ReadValue {
  const cmsData = inject<unknown>('cmsData', undefined)
  const getMetaData = inject<(() => unknown) | undefined>('getMetaData', undefined)
  let translate: Translate | undefined

  return (value) => {
    if ('literal' in value) return value.literal
    if ('textKey' in value) return (translate ??= useI18n().$t)(value.textKey)
    const named = { ...enumerations, cmsData, metaData: value.path[0] === 'metaData' ? getMetaData?.() : undefined }
    return value.path.reduce<unknown>(readMember, named)
  }
}

/** Only words come out, never markup. */
export function drawText(parts: readonly (string | MarkupValue)[], read: ReadValue): string {
  return parts
    .map((part) => (typeof part === 'string' ? part : read(part)))
    .map((part) => (isWritable(part) ? String(part) : ''))
    .join('')
}
