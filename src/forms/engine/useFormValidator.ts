import { computed, shallowRef, type Ref } from 'vue'
import type { FormSchema } from '@/core/utils/form'
import { isPlainRecord } from './formValues'
import { createLogOnce } from './logOnce'
import { describeViolations } from './messages'
import { runOwnChecks } from './ownChecks'
import { canShowError, entryOf, isItemIndex, splitPath } from './readSchema'
import type { FormErrorTexts, FormUiSchema, FormValues } from './schema'
import { nestTouchedErrors, type ErrorsByPath } from './shownErrors'
import { createValidator } from './validator'

interface Options {
  schema: Readonly<Ref<FormSchema>>
  uiSchema: Readonly<Ref<FormUiSchema>>
  validationDisabled: boolean
  /** The default texts. */
  errorPatterns: Readonly<Ref<FormErrorTexts>>
  touched: ReadonlySet<string>
}

/** An event of one path may also spoil the list that it is an item of, or its siblings: a prefix decides the number. */
function pathsAffectedBy(path: string, values: FormValues): string[] {
  const { field, member } = splitPath(path)
  if (member === undefined) return [path]
  const parent = values[field]
  if (isItemIndex(member) || !isPlainRecord(parent)) return [field, path]
  const siblings = Object.keys(parent).filter((child) => parent[child])
  return [path, ...siblings.map((child) => `${field}/${child}`)]
}

export function useFormValidator({ schema, uiSchema, validationDisabled, errorPatterns, touched }: Options) {
  const logOnce = createLogOnce()
  const findViolations = computed(() => createValidator(schema.value, logOnce))
  const errors = shallowRef<ErrorsByPath>(new Map())

  function renew(values: FormValues, mayAppear: (path: string, isOwnCheck: boolean) => boolean) {
    if (validationDisabled) return
    const texts = errorPatterns.value
    const keep = (found: ErrorsByPath, isOwnCheck: boolean) =>
      [...found].filter(
        ([path]) =>
          (errors.value.has(path) || mayAppear(path, isOwnCheck)) &&
          !entryOf(uiSchema.value, splitPath(path).field).hidden,
      )
    errors.value = new Map([
      ...keep(runOwnChecks(values, uiSchema.value, { texts, now: Date.now(), logOnce }), true),
      ...keep(describeViolations(findViolations.value(values), uiSchema.value, texts), false),
    ])
  }

  /** With a path, fields that the customer has not reached yet get no errors from the schema. */
  function validate(values: FormValues, path?: string) {
    const affected = path === undefined ? undefined : pathsAffectedBy(path, values)
    renew(values, (found, isOwnCheck) => isOwnCheck || !affected || affected.includes(found))
  }

  return {
    validate,
    /** After the schemas have changed: errors may go or change their words, but none comes. */
    renewErrors: (values: FormValues) => {
      if (errors.value.size > 0) renew(values, () => false)
    },
    schemaErrors: computed(() => nestTouchedErrors(errors.value, touched)),
    /** Of those that the customer can see. */
    haveAnyValidationErrors: computed(() =>
      [...errors.value.keys()].some((path) => canShowError(uiSchema.value, splitPath(path).field)),
    ),
    resetErrors: () => void (errors.value = new Map()),
  }
}
