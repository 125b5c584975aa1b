import {
  getNullableType,
  isAbstractType,
  isEnumType,
  isLeafType,
  isListType,
  type GraphQLOutputType,
  type GraphQLSchema,
} from 'graphql'
import type { Language } from '../demo.ts'
import { numberFor } from '../random.ts'

/** Stands for a record that nobody has written yet; its fields are made up as they are asked for. */
export class MadeUp {
  constructor(
    readonly path: string,
    readonly __typename?: string,
  ) {}
}

export interface MadeUpContext {
  schema: GraphQLSchema
  now: number
  language: Language
}

const day = 86_400_000

/** A plausible value for a field, always the same for the same path. */
export function makeUp(type: GraphQLOutputType, name: string, path: string, context: MadeUpContext): unknown {
  // A page that follows, an error or a text about one would send the client astray.
  if (type === getNullableType(type) && /^next|error|^message$|^msg$|jackpot|redirect/i.test(name)) return null

  const inner = getNullableType(type)
  if (isListType(inner)) {
    return [1, 2].map((number) => makeUp(inner.ofType, name, `${path}.${number}`, context))
  }
  if (isEnumType(inner)) return inner.getValues()[0]?.value
  if (isLeafType(inner)) return makeUpLeaf(inner.name, name, path, context)
  const concrete = isAbstractType(inner) ? context.schema.getPossibleTypes(inner)[0] : inner
  return new MadeUp(path, concrete?.name)
}

function makeUpLeaf(type: string, name: string, path: string, { now, language }: MadeUpContext): unknown {
  const number = 1 + numberFor(path, 90)
  const isTime = /date|time|(at|from|until|till)$/i.test(name)
  const time = now + (number - 45) * day
  switch (type) {
    case 'Boolean':
      return false
    case 'Int':
      return number
    case 'ID':
      return String(number)
    case 'String':
      return isTime ? new Date(time).toISOString() : makeUpText(name, number, language)
    case 'JSON':
      return {}
    default:
      return isTime ? time : number
  }
}

function makeUpText(name: string, number: number, language: Language): string {
  if (/^result$/.test(name)) return 'OK'
  if (/id$/i.test(name)) return String(number)
  if (/currency/i.test(name)) return 'RUB'
  if (/colou?r/i.test(name)) return '#17864B'
  if (/schema|navigation|routing/i.test(name)) return '{}'
  if (/image|img|logo|icon|^src|^x[123]/i.test(name)) return '/pictures/gift.svg'
  if (/url|link|href/i.test(name)) return ''
  if (/amount|value|balance|count|percent/i.test(name)) return String(number)
  return language === 'ru' ? `Пример ${number}` : `Example ${number}`
}
