import { isArrayOf, isNil, isObject, isRecordOf, isString } from '@/core/guards'

type TextRecord = Readonly<Record<string, string>>

/** What the server's content system has written for one page, with all values filled in. */
export interface SpintaxMetaData {
  title?: readonly TextRecord[] | null
  /** Each record maps names of tags to their contents. */
  meta?: readonly TextRecord[] | null
}

export interface SpintaxMetaInfo {
  title: readonly TextRecord[]
  meta: readonly { name: string; content: string }[]
}

const isTextRecord = (value: unknown): value is TextRecord => isRecordOf([isString], value)
const isOptionalList = (value: unknown) => isNil(value) || isArrayOf(isTextRecord, value)

export function isSpintaxMetaData(value: unknown): value is SpintaxMetaData {
  return isObject(value) && isOptionalList(value['title']) && isOptionalList(value['meta'])
}

export function toSpintaxMetaInfo({ title, meta }: SpintaxMetaData): SpintaxMetaInfo {
  return {
    title: (title ?? []).filter((record) => 'content' in record),
    meta: (meta ?? []).flatMap((record) => Object.entries(record).map(([name, content]) => ({ name, content }))),
  }
}
