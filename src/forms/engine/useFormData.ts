import { computed, shallowReactive, type Ref } from 'vue'
import { isFile } from '@/core/async'
import type { FormSchema } from '@/core/utils/form'
import type { InputPayload } from '../core/events'
import { differs, isSwitchWithDefault, nestValues, readDefaults, readSwitch, type ValuesByPath } from './formValues'
import { entryOf, fieldPathsOf, propertyOf, requiredOf, splitPath } from './readSchema'
import { FormTouchedStrategy, type FormSnapshot, type FormUiSchema } from './schema'

/** What the customer has entered, by data path, and the paths whose errors may be shown. */
export function useFormData(schema: Readonly<Ref<FormSchema>>, uiSchema: Readonly<Ref<FormUiSchema>>) {
  const setupDefaults = readDefaults(schema.value, uiSchema.value)
  let defaults = setupDefaults
  const formDataMap = shallowReactive(new Map(setupDefaults))
  const touched = shallowReactive(new Set<string>())
  /** Paths that have no value because the customer took it away. A refresh must not fill them with the same default. */
  const emptied = new Set<string>()

  const fieldPaths = computed(() => fieldPathsOf(schema.value))
  const formData = computed(() => nestValues(formDataMap, schema.value))

  const isTouchedOnChange = (path: string) =>
    entryOf(uiSchema.value, splitPath(path).field).touchedStrategy === FormTouchedStrategy.Change

  function setValues(values: Iterable<[string, unknown]>) {
    formDataMap.clear()
    for (const [path, value] of values) if (value !== undefined) formDataMap.set(path, value)
  }

  function setTouched(paths: readonly string[]) {
    touched.clear()
    for (const path of paths) touched.add(path)
  }

  function handleFieldInput({ name, value: given, fieldOriginalName }: InputPayload) {
    const entry = entryOf(uiSchema.value, name)
    const value = readSwitch(given, propertyOf(schema.value, name), entry)
    const isBackToEmpty = value === '' && entry.default === ''
    // To the validator an empty string is a value, so a required field gives up its key.
    const isRequired = requiredOf(schema.value).includes(name) && !isSwitchWithDefault(entry)
    const isMissing = value === undefined || (!value && isRequired)
    if (isBackToEmpty || isMissing) {
      formDataMap.delete(name)
      emptied.add(name)
    } else {
      formDataMap.set(name, value)
      emptied.delete(name)
    }

    if (isBackToEmpty) {
      touched.delete(name)
      return
    }
    if (fieldOriginalName) touched.add(fieldOriginalName)
    // No blur follows the choice of a file.
    if (isTouchedOnChange(name) || (isFile(value) && !fieldOriginalName)) touched.add(name)
  }

  function handleFieldBlur({ name }: InputPayload) {
    if (!isTouchedOnChange(name) && differs(formDataMap.get(name), defaults.get(name))) touched.add(name)
  }

  /** Files and items of lists are left out: file inputs cannot show a file that they have not read themselves. */
  function restoreFormDataFromSnapShot(snapshot: FormSnapshot) {
    emptied.clear()
    const restored = fieldPaths.value.map((path): [string, unknown] => [path, snapshot.formData.get(path)])
    setValues(restored.filter(([, value]) => !isFile(value)))
    setTouched(fieldPaths.value.filter((path) => snapshot.touched.has(path)))
  }

  function resetFormData() {
    emptied.clear()
    setValues(setupDefaults)
    setTouched([])
  }

  function refreshedValue(path: string, newDefaults: ValuesByPath): unknown {
    if (formDataMap.has(path) && formDataMap.get(path) !== defaults.get(path)) return formDataMap.get(path)
    return emptied.has(path) ? undefined : newDefaults.get(path)
  }

  /** Fields that the customer has not changed take their new defaults. */
  function refreshFormData() {
    const newDefaults = readDefaults(schema.value, uiSchema.value)
    for (const path of emptied) if (newDefaults.get(path) !== defaults.get(path)) emptied.delete(path)
    const itemPaths = [...formDataMap.keys()].filter((path) => fieldPaths.value.includes(splitPath(path).field))
    setValues([...fieldPaths.value, ...itemPaths].map((path) => [path, refreshedValue(path, newDefaults)]))
    defaults = newDefaults
  }

  return {
    formData,
    formDataMap,
    touched,
    handleFieldInput,
    handleFieldBlur,
    getSnapshot: (): FormSnapshot => ({ formData: new Map(formDataMap), touched: new Set(touched) }),
    restoreFormDataFromSnapShot,
    setTouchedOnSubmit: () => setTouched(fieldPaths.value),
    resetFormData,
    refreshFormData,
  }
}
