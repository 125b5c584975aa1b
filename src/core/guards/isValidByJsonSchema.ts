import { type Options, type Schema, validate, type ValidationError } from 'jsonschema'
import { toError } from '@/core/errors'

export type JsonSchema = Schema

/**
 * The one way to the validator, which fails on a schema that it cannot read. Without a base it resolves the schema's
 * references against a URL that only Chrome 130 and later can parse, and so fails on every schema before.
 */
export const findSchemaErrors = (value: unknown, schema: JsonSchema, options?: Options): ValidationError[] =>
  validate(value, schema, { base: 'https://schema.invalid/', ...options }).errors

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
    return findSchemaErrors(value, schema, { required: true })
  } catch (error) {
    return [toError(error)]
  }
}
