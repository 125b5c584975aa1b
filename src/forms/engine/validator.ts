import type { ValidationError } from 'jsonschema'
import { toError } from '@/core/errors'
import { isArray, isRecord, isString } from '@/core/guards'
import { findSchemaErrors, type JsonSchema } from '@/core/guards/isValidByJsonSchema'
import type { FormSchema } from '@/core/utils/form'
import { isUsablePattern } from '../core/values/pattern'
import type { LogOnce } from './logOnce'
import { requiredOf } from './readSchema'
import type { FormValues } from './schema'

export interface Violation {
  keyword: string
  /** The data path; for "required", that of the missing value. */
  path: string
  /** The pattern, the limit, or the name of what is missing. */
  argument: string
  /** The validator's own words, in English. */
  message: string
}

/** The server writes patterns for its own engine. One that fails here must not cost the form its other rules. */
function dropBrokenPatterns(part: unknown, logOnce: LogOnce): unknown {
  if (isArray(part)) return part.map((item) => dropBrokenPatterns(item, logOnce))
  if (!isRecord(part)) return part
  return Object.fromEntries(
    Object.entries(part).flatMap(([keyword, value]) => {
      const isBroken = keyword === 'pattern' && isString(value) && !isUsablePattern(value)
      if (isBroken)
        logOnce('Form: a pattern of the schema does not compile or is too slow, and is ignored', { pattern: value })
      return isBroken ? [] : [[keyword, dropBrokenPatterns(value, logOnce)]]
    }),
  )
}

function toViolation({ name, path, argument, message }: ValidationError): Violation {
  const segments = name === 'required' && isString(argument) ? [...path, argument] : path
  return { keyword: name, path: segments.join('/'), argument: String(argument), message: `field ${message}` }
}

const findMissing = (values: FormValues, schema: FormSchema): Violation[] =>
  requiredOf(schema)
    .filter((name) => values[name] === undefined)
    .map((name) => ({ keyword: 'required', path: name, argument: name, message: 'field is required' }))

/** Where the schema cannot be applied, nothing may be missing all the same; the server checks the rest again. */
export function createValidator(schema: FormSchema, logOnce: LogOnce): (values: FormValues) => Violation[] {
  const usable = dropBrokenPatterns(schema, logOnce) as JsonSchema
  return (values) => {
    try {
      return findSchemaErrors(values, usable).map(toViolation)
    } catch (error) {
      logOnce('Form: the schema cannot be applied', { reason: toError(error).message })
      return findMissing(values, schema)
    }
  }
}
