import { isFile } from '@/core/async'
import { isString } from '@/core/guards'
import type { FormExternalErrors, FormSchema } from '@/core/utils/form'
import { copyValue, withItem, type ValuesByPath } from './formValues'
import type { LogOnce } from './logOnce'
import { canShowError, entryOf, hasChildren, isItemIndex, kindOf, propertyOf, splitPath } from './readSchema'
import type { FormFieldError, FormUiSchema } from './schema'

export type ErrorsByPath = ReadonlyMap<string, string | string[]>
export type ErrorsByField = ReadonlyMap<string, FormFieldError>

/** An error of a field as a whole is shown in place of those of its children. */
function withChildError(held: FormFieldError | undefined, child: string, message: string): FormFieldError {
  return isString(held) || Array.isArray(held) ? held : { ...held, [child]: message }
}

export function nestTouchedErrors(errors: ErrorsByPath, touched: ReadonlySet<string>): ErrorsByField {
  const shown = new Map<string, FormFieldError>()
  for (const [path, message] of errors) {
    if (!touched.has(path)) continue
    const { field, member } = splitPath(path)
    shown.set(field, member === undefined ? message : withChildError(shown.get(field), member, String(message)))
  }
  return shown
}

/** The server names a refused value as a string, also that of a check box or an empty field. */
function toComparable(value: unknown): string {
  if (isFile(value)) return value.name
  const text = String((value as string | number | boolean | null | undefined) ?? '')
  return text === 'false' ? '' : text
}

interface RefusalContext {
  values: ValuesByPath
  schema: FormSchema
  uiSchema: FormUiSchema
  logOnce: LogOnce
}

/** A refusal that the customer can neither see nor mend would block the form for good. */
function canBeMended(path: string, { values, schema, uiSchema }: RefusalContext): boolean {
  const { field, member } = splitPath(path)
  if (!canShowError(uiSchema, field) || entryOf(uiSchema, field).disabled) return false
  // The name of an object field never has a value of its own, whatever is typed into its children.
  return values.has(path) || member !== undefined || !hasChildren(propertyOf(schema, field))
}

/** The server's errors, for as long as their fields hold the values that it refused. */
export function nestRefusals(refusals: FormExternalErrors, context: RefusalContext): ErrorsByField {
  const shown = new Map<string, FormFieldError>()
  for (const [path, entries] of Object.entries(refusals)) {
    const current = toComparable(context.values.get(path))
    // Screens take a refusal back by emptying its message.
    const message = entries.filter((entry) => entry.message && toComparable(entry.value) === current).at(-1)?.message
    if (!message || !canBeMended(path, context)) continue

    const { field, member } = splitPath(path)
    const kind = kindOf(propertyOf(context.schema, field))
    const held = shown.get(field)
    if (kind !== 'array') {
      shown.set(field, kind === 'object' && member ? withChildError(held, member, message) : message)
    } else if (member && isItemIndex(member)) {
      shown.set(field, withItem(Array.isArray(held) ? held : [], Number(member), message))
    } else {
      context.logOnce('Unexpected value when parsing customErrors for array', { dataPath: path })
    }
  }
  return shown
}

/** The form's own error comes first; in a list, a file without one shows the server's. */
export function chooseError(own: FormFieldError | undefined, refusal: FormFieldError | undefined): unknown {
  if (!Array.isArray(own)) return own ?? refusal
  return own.map((message, index) => message || ((Array.isArray(refusal) ? refusal[index] : refusal) ?? ''))
}

/** A copy for the form's output, or null when there is none. */
export function toOutputErrors(errors: ErrorsByField): Map<string, FormFieldError> | null {
  return errors.size === 0 ? null : new Map([...errors].map(([field, error]) => [field, copyValue(error)]))
}
