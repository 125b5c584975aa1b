import { isArray, isObject, isString } from '@/core/guards'
import { logger } from '@/core/logging'
import { type FormSchema, type FormUiFields, type FormUiSchemaField, isFormSchemasJson, toBoolean } from './formSchema'
import { type KeyValuePairs, PHONE_FIELD_ID, type ServerFormField, type ServerUiFormSchema } from './serverForm'

type Properties = Record<string, unknown>
type PropertiesOf = (field: ServerFormField) => Properties

/** Member of the UI field to member of the server's field; one without a source is left out. */
export type FieldsMap = Readonly<Record<string, keyof ServerFormField | ''>>

const defaultMap: FieldsMap = {
  default: 'defaultValue',
  disabled: 'disabled',
  title: 'title',
  hidden: 'hidden',
  widget: 'widget',
}

/** An age that cannot be read must not cost the whole form: the field's own stands in for it. */
const toAge = (text: string | undefined): number | undefined => Number.parseInt(text ?? '', 10) || undefined

/**
 * Turns a form that the server describes into the two documents that the form engine draws. Features register what
 * their widgets need besides, or derive an adapter with widgets of its own.
 */
export class JsonSchemaAdapter {
  private readonly customOptions = new Map<string, Properties>()
  private readonly customFieldProperties = new Map<string, Properties | PropertiesOf>()
  private readonly customFieldPropertiesById = new Map<string, Properties>()
  private readonly newCustomFields = new Map<string, FormUiSchemaField>()

  constructor(
    protected readonly uiFormSchema: ServerUiFormSchema,
    protected readonly schema: FormSchema,
    protected readonly defaultMapFieldsList: FieldsMap = defaultMap,
  ) {}

  addCustomOptions(widget: string, options: Properties): this {
    this.customOptions.set(widget, options)
    return this
  }

  /** Properties that are operations are called for each field of the widget. */
  addCustomFieldProperties(widget: string, properties: Properties | PropertiesOf): this {
    this.customFieldProperties.set(widget, properties)
    return this
  }

  addCustomFieldPropertiesById(id: string, properties: Properties): this {
    this.customFieldPropertiesById.set(id, properties)
    return this
  }

  addNewCustomField(id: string, field: FormUiSchemaField): this {
    this.newCustomFields.set(id, field)
    return this
  }

  getFormSchema(): FormSchema {
    // Only to warn of keywords that the form will not understand.
    isFormSchemasJson(this.schema)
    return this.schema
  }

  /** The engine looks the two parts of a phone up as fields of their own. */
  getFormUiSchema(): FormUiFields {
    const { order, fields } = this.buildFormUiSchema()
    const phone = fields[PHONE_FIELD_ID]
    if (!phone) return { order, fields }
    const value = phone.default || { prefix: '', suffix: '' }
    const { prefix, suffix } = isObject(value) ? value : {}
    return {
      order,
      fields: {
        ...fields,
        [PHONE_FIELD_ID]: { ...phone, default: value },
        suffix: { widget: 'PhoneSuffix', default: suffix },
        prefix: { default: prefix },
      },
    }
  }

  protected buildFormUiSchema(): FormUiFields {
    const { order, fields } = this.uiFormSchema
    return {
      order,
      fields: Object.fromEntries([...this.newCustomFields, ...fields.map((field) => [field.id, this.mapField(field)])]),
    }
  }

  protected mapField(field: ServerFormField): FormUiSchemaField {
    switch (field.widget) {
      case 'Date':
        return this.mapDate(field)
      case 'PhoneCountriesSelectorInput': {
        const options = JsonSchemaAdapter.mapToObject(field.options)
        return {
          ...this.mapDefaultUIFieldFields(field),
          ...options,
          emitFilled: toBoolean(options?.['emitFilled']) ?? false,
          ...this.customOptions.get(field.widget),
          ...this.mapCustomFieldProperties(field),
        }
      }
      case 'Select': {
        const select = this.composeDefault(field)
        return select.default === '-' ? { ...select, default: '' } : select
      }
      default:
        return this.composeDefault(field)
    }
  }

  /** The custom properties of a date are options of its widget. */
  private mapDate(field: ServerFormField): FormUiSchemaField {
    const { legalAge, ...options } = JsonSchemaAdapter.mapToObject(field.options) ?? {}
    const age = toAge(legalAge)
    return {
      ...this.mapDefaultUIFieldFields(field),
      options: {
        label: field.title ?? undefined,
        ...options,
        ...(age !== undefined && { legalAge: age }),
        isBirthday: toBoolean(options['isBirthday']) ?? false,
        emitFilled: toBoolean(options['emitFilled']) ?? false,
        ...this.mapCustomFieldProperties(field),
      },
    }
  }

  protected composeDefault(field: ServerFormField): FormUiSchemaField {
    const labels = JsonSchemaAdapter.mapToObject(field.labels)
    const options = JsonSchemaAdapter.mapToObject(field.options)
    const customOptions = this.customOptions.get(field.widget)
    return {
      ...(labels && { labels }),
      ...((options || customOptions) && { options: { ...options, ...customOptions } }),
      ...(field.hintMessage && { hintMessage: field.hintMessage }),
      ...this.mapDefaultUIFieldFields(field),
      ...this.mapCustomFieldProperties(field),
    }
  }

  protected mapDefaultUIFieldFields(field: ServerFormField, map = this.defaultMapFieldsList): FormUiSchemaField {
    return Object.fromEntries(
      Object.entries(map).flatMap(([key, source]) => (source === '' ? [] : [[key, field[source] ?? undefined]])),
    )
  }

  protected mapCustomFieldProperties(field: ServerFormField): Properties {
    const properties = this.customFieldProperties.get(field.widget) ?? {}
    const ofWidget =
      typeof properties === 'function'
        ? properties(field)
        : Object.fromEntries(
            Object.entries(properties).map(([key, value]) => [
              key,
              typeof value === 'function' ? (value as (field: ServerFormField) => unknown)(field) : value,
            ]),
          )
    return { ...ofWidget, ...this.customFieldPropertiesById.get(field.id) }
  }

  static mapToObject(pairs: KeyValuePairs): Record<string, string> | undefined {
    return pairs?.length ? Object.fromEntries(pairs.map(({ key, value }) => [key, value ?? ''])) : undefined
  }

  /** Options of the site configuration, with "true" and "false" as the switches that they are. */
  static parseSiteConfigOptions(options: unknown): Record<string, string | boolean> {
    if (!isArray(options)) {
      logger.error('JsonSchemaAdapter: unexpected options from siteconfig', { input: options })
      return {}
    }
    return Object.fromEntries(
      options.flatMap((pair) => {
        if (!isObject(pair)) return []
        const { key, value } = pair
        if (!isString(key) || !isString(value)) return []
        return [[key, value === 'true' || (value === 'false' ? false : value)]]
      }),
    )
  }
}
