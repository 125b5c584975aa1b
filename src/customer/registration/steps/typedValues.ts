import type { FormUiFields } from '@/core/utils/form'
import type { FormSnapshot } from '@/forms/engine/schema'

type Values = FormSnapshot['formData']
type Fields = FormUiFields['fields']

/** Without hidden and locked fields: restored, an outdated agreement version would be refused for ever. */
export function pickTypedValues(values: Values, fields: Fields): Values {
  return new Map(
    [...values].filter(([path]) => {
      const field = fields[path.split('/', 1)[0] ?? '']
      return !field?.hidden && !field?.disabled
    }),
  )
}

/** What was typed earlier, over the defaults of today. Its faults show at once. */
export function restoreTypedValues(defaults: Values, saved: Values, fields: Fields): FormSnapshot {
  const typed = pickTypedValues(saved, fields)
  return { formData: new Map([...defaults, ...typed]), touched: new Set(typed.keys()) }
}
