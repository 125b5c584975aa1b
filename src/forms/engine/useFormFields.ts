/*
 * Describes each drawn field as the props of its widget, put together from both schemas, the
 * values and the errors. The list is computed anew whenever one of these changes, and every
 * description is then compared in depth with the previous one, whose object is kept if nothing
 * differs.
 */
import { computed, type Ref } from 'vue'
import { isArray, isNumber } from '@/core/guards'
import type { FormSchema } from '@/core/utils/form'
import type { FormWidgetProps } from '../core/widgetProps'
import { isPlainRecord } from './formValues'
import { drawnNamesOf, entryOf, enumOf, isOutOfSight, propertyOf, widgetOf } from './readSchema'
import type { FormUiSchema, FormValues } from './schema'

export interface DrawnField {
  widget: string
  hidden: boolean
  shortWidth: boolean
  props: FormWidgetProps
}

interface Options {
  schema: Readonly<Ref<FormSchema>>
  uiSchema: Readonly<Ref<FormUiSchema>>
  formData: Readonly<Ref<FormValues>>
  errorOf: (name: string) => unknown
}

/**
 * Compares lists and plain records by content and everything else by identity, so two distinct
 * objects of another kind differ even with equal content. NaN equals itself here.
 */
function isSame(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true
  if (isArray(one) && isArray(other)) {
    return one.length === other.length && one.every((item, index) => isSame(item, other[index]))
  }
  if (!isPlainRecord(one) || !isPlainRecord(other)) return false
  const keys = Object.keys(one)
  // The `in` test matters for undefined values: { a: undefined } and { b: undefined } have equally
  // many keys, and reading the absent key gives undefined too.
  return keys.length === Object.keys(other).length && keys.every((key) => key in other && isSame(one[key], other[key]))
}

/** The fields in drawing order. One that has not changed stays the same object, so a key redraws only its own field. */
export function useFormFields({ schema, uiSchema, formData, errorOf }: Options) {
  // Builds a new object on each call, so without the comparison below every field would look
  // changed.
  function describeField(name: string): DrawnField {
    const entry = entryOf(uiSchema.value, name)
    const property = propertyOf(schema.value, name)
    const { maxLength } = property
    return {
      widget: widgetOf(entry),
      hidden: isOutOfSight(entry),
      shortWidth: Boolean(entry.shortWidth),
      props: {
        name,
        title: entry.title ?? '',
        disabled: entry.disabled,
        hintMessage: entry.hintMessage ?? '',
        value: formData.value[name],
        error: errorOf(name),
        extraProperties: {
          enum: enumOf(property),
          maxLength: isNumber(maxLength) ? maxLength : undefined,
          ...('labels' in entry && { labels: entry.labels }),
        },
        options: entry.options ?? {},
      },
    }
  }

  // Vue passes the computed's previous value, which is undefined on the first run.
  const fields = computed<readonly DrawnField[]>((before = []) =>
    drawnNamesOf(uiSchema.value).map((name) => {
      const field = describeField(name)
      // Found by name and not by position, so a field keeps its object when the order changes.
      // Names are unique in the drawn list, so there is at most one match.
      const held = before.find(({ props }) => props.name === name)
      return held && isSame(held, field) ? held : field
    }),
  )

  return { fields }
}
