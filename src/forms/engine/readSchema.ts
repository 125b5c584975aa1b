// What the form reads of its two schemas. They may come from the server, so nothing here relies on their shape.
import { isArray, isArrayOfStrings, isRecord } from '@/core/guards'
import { isJsonSchema, type FormSchema, type FormUiSchemaField } from '@/core/utils/form'
import { FormWidget, type FormUiSchema } from './schema'

/** A data path is "email", "phone/suffix" or "files/2". */
export function splitPath(path: string): { field: string; member: string | undefined } {
  const [field = '', member] = path.split('/')
  return { field, member }
}

export const isItemIndex = (member: string) => /^\d+$/.test(member)

export function propertiesOf({ properties }: FormSchema): [name: string, property: FormSchema][] {
  if (!isRecord(properties)) return []
  return Object.entries(properties).map(([name, property]) => [name, isJsonSchema(property) ? property : {}])
}

export function propertyOf({ properties }: FormSchema, name: string): FormSchema {
  const property = isRecord(properties) ? properties[name] : undefined
  return isJsonSchema(property) ? property : {}
}

export function kindOf({ type }: FormSchema): 'object' | 'array' | 'plain' {
  const kind = String(type).toLowerCase()
  return kind === 'object' || kind === 'array' ? kind : 'plain'
}

export const hasChildren = (property: FormSchema) => kindOf(property) === 'object' && isRecord(property['properties'])

export const requiredOf = ({ required }: FormSchema) => (isArrayOfStrings(required) ? required : [])

export const enumOf = (property: FormSchema) => (isArray(property['enum']) ? property['enum'] : undefined)

/** The paths of all fields: for an object field those of its children, for an array field only its name. */
export const fieldPathsOf = (schema: FormSchema) =>
  propertiesOf(schema).flatMap(([name, property]) =>
    hasChildren(property) ? propertiesOf(property).map(([child]) => `${name}/${child}`) : [name],
  )

export const entryOf = ({ fields }: FormUiSchema, name: string): FormUiSchemaField => fields?.[name] ?? {}

export const widgetOf = ({ widget }: FormUiSchemaField): string => widget || FormWidget.Text

export const hasWidget = (entry: FormUiSchemaField, ...widgets: string[]) => widgets.includes(widgetOf(entry))

export const drawnNamesOf = ({ order, fields = {} }: FormUiSchema) => [...new Set(order ?? Object.keys(fields))]

/** They draw no errors: their values come from elsewhere, or every one of them is right. */
const muteWidgets = [
  FormWidget.Hidden,
  FormWidget.Switch,
  FormWidget.DepositBonus,
  FormWidget.PhoneDisabledInput,
  FormWidget.WalletDisabledInput,
  FormWidget.WebmoneyDisabledInput,
]

/** Whether the customer can see an error at this field. */
export function canShowError(uiSchema: FormUiSchema, name: string): boolean {
  const entry = entryOf(uiSchema, name)
  return drawnNamesOf(uiSchema).includes(name) && !entry.hidden && !hasWidget(entry, ...muteWidgets)
}

/** Drawn, but not displayed. Only `hidden` itself also frees a field of its validation errors. */
export const isOutOfSight = (entry: FormUiSchemaField) => Boolean(entry.hidden) || hasWidget(entry, FormWidget.Hidden)
