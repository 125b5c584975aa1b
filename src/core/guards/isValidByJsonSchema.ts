import { type Schema, validate } from 'jsonschema'
import { toError } from '@/core/errors'

export type JsonSchema = Schema

/**
 * Not exported by the folder's index: it imports the whole validator, which the first page does without.
 * A schema that the validator cannot read lets nothing pass.
 */
export function isValidByJsonSchema(value: unknown, schema: JsonSchema, silent = false): boolean {
  const errors = findErrors(value, schema)
  if (errors.length > 0 && !silent) console.error('invalid input', errors)
  return errors.length === 0
}

function findErrors(value: unknown, schema: JsonSchema): readonly unknown[] {
  try {
    return validate(value, schema, { required: true }).errors
  } catch (error) {
    return [toError(error)]
  }
}
