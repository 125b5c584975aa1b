import { cmsUtils } from './cmsUtils'

export type Literal = string | number | boolean | null

/** What a text may write where it wants a value. */
export type MarkupValue =
  | { literal: Literal }
  /** A member of a named value, as in `IconName.STAR` or `cmsData.phone`. */
  | { path: readonly [name: string, ...members: string[]] }
  | { textKey: string }

/** Of all values these alone can stand in a text or an attribute. */
export const isWritable = (value: unknown): value is string | number | boolean =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean'

const literalPattern = /'[^']*'|-?\d+(?:\.\d+)?|true|false|null/
const pathPattern = /^(?:IconName|Color|IconSize|ButtonKind|Tag|cmsData|metaData)(?:\.[A-Za-z_$][\w$]*)+$/
const listPattern = new RegExp(`^(?:${literalPattern.source})(?:\\s*,\\s*(?:${literalPattern.source}))*$`)

function toLiteral(source: string): Literal {
  if (source.startsWith("'")) return source.slice(1, -1)
  if (source === 'null') return null
  return /^[tf]/.test(source) ? source === 'true' : Number(source)
}

/** The arguments of a call, or undefined when one of them is no literal. */
export function parseLiterals(source: string): Literal[] | undefined {
  const list = source.trim()
  if (list === '') return []
  if (!listPattern.test(list)) return undefined
  return Array.from(list.matchAll(new RegExp(literalPattern, 'g')), ([literal]) => toLiteral(literal))
}

/** Undefined for every form but the few that texts are offered. Nothing of a text is ever run. */
export function parseValue(source: string): MarkupValue | undefined {
  const value = source.trim()
  if (pathPattern.test(value)) return { path: value.split('.') as [string, ...string[]] }

  const [, call, written = value] = /^(\$t|\$cmsUtils\.selectOne)\((.*)\)$/s.exec(value) ?? []
  const literals = parseLiterals(written)
  if (literals?.length !== 1) return undefined
  const [literal = null] = literals
  if (!call) return { literal }
  if (typeof literal !== 'string') return undefined
  // Chosen once, so that a text does not change its words whenever it is drawn anew.
  return call === '$t' ? { textKey: literal } : { literal: cmsUtils.selectOne(literal) }
}

/** Cuts a text at its values in double braces. A value of an unknown form leaves nothing behind. */
export function parseText(text: string): (string | MarkupValue)[] {
  const parts: (string | MarkupValue)[] = []
  let done = 0
  for (;;) {
    const start = text.indexOf('{{', done)
    const end = start < 0 ? -1 : text.indexOf('}}', start)
    if (end < 0) return [...parts, text.slice(done)]
    const value = parseValue(text.slice(start + 2, end))
    parts.push(text.slice(done, start), ...(value ? [value] : []))
    done = end + 2
  }
}
