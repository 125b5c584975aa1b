/*
 * Turns the server's description of missing registration entries into the two schemas that the
 * form engine renders. The JSON text is parsed, a starting country is picked from the server's
 * labels and the GeoIP code, and the adapter then lays defaults and options over the fields, by
 * widget or by field id. JSON that cannot be read ends as an empty schema or an empty date, not as
 * an exception.
 */
import { FormFieldName } from '@/api'
import {
  isJsonSchema,
  JsonSchemaAdapter,
  type FieldsMap,
  type FormSchema,
  type FormUiFields,
  type ServerFormField,
  type ServerUiFormSchema,
} from '@/core/utils/form'
import { PhoneNumberParser } from '@/core/utils/phone'
import { FormWidget } from '@/forms/engine/schema'
import type { CountryData } from '../../state/country.store'

/**
 * The slice of the country store that the form reads; callers pass the store itself.
 */
export interface Countries {
  readonly countriesData: readonly CountryData[]
  readonly currentCustomerCountryData: CountryData
  readonly geoIpCountryCode: string
}

const fieldsMap: FieldsMap = { default: 'defaultValue', disabled: 'disabled', title: 'title', widget: 'widget' }
const noCountry = '-'

/** The server's form of the missing entries, as the form engine takes it. */
export function buildCompletionForm(
  { schema: schemaText, uiFormSchema }: { schema: string; uiFormSchema: ServerUiFormSchema },
  countries: Countries,
  countryListTitle: string,
): { schema: FormSchema; uiSchema: FormUiFields } {
  const parsed = parseJson(schemaText)
  const { code, phonePrefix } = countries.currentCustomerCountryData
  const country = { default: chooseCountry(uiFormSchema, countries.geoIpCountryCode) }
  // The entries are copied, so setting a property on one of them leaves the caller's readonly list
  // as it was.
  const prefixes = countries.countriesData.map((entry) => ({ ...entry }))
  const phones = new PhoneNumberParser(prefixes, code)

  const adapter = new JsonSchemaAdapter(
    { ...uiFormSchema, fields: uiFormSchema.fields.map(readDateDefault) },
    isJsonSchema(parsed) ? parsed : {},
    fieldsMap,
  )
    .addCustomFieldProperties(FormWidget.Select, country)
    .addCustomFieldProperties(FormWidget.SelectWithSearch, country)
    .addCustomOptions(FormWidget.SelectWithSearch, { isCountrySelector: true, modalViewHeader: countryListTitle })
    .addCustomOptions(FormWidget.PhoneCountriesSelectorInput, {
      prefixes,
      prefix: String(phonePrefix),
      countryCode: code,
    })
    .addCustomFieldProperties(FormWidget.PhoneCountriesSelectorInput, (field) => {
      // The country follows from the number in the field: '+79120000001' starts as RU with prefix
      // 7 and suffix 9120000001.
      const phone = phones.parsePhoneNumberByUIField(field)
      return { default: phones.getNormalizedPhoneValue(phone), options: { prefixes, countryCode: phone.countryCode } }
    })
    .addCustomFieldProperties(FormWidget.Date, { emitFilled: true, isBirthday: true })
    .addCustomFieldPropertiesById(FormFieldName.PASSWORD, { widget: FormWidget.PasswordValidator })

  return { schema: adapter.getFormSchema(), uiSchema: adapter.getFormUiSchema() }
}

function chooseCountry({ fields }: ServerUiFormSchema, geoIpCode: string): string {
  const select = fields.find(({ id }) => id === FormFieldName.COUNTRY_SELECT)
  if (!select) return geoIpCode
  const codes = select.labels?.map(({ key }) => key) ?? []
  // A disabled list cannot be changed by the customer, so its first code wins over GeoIP: KZ, RU
  // with GeoIP RU gives KZ.
  if (select.disabled) return codes[0] || noCountry
  return codes.includes(geoIpCode) ? geoIpCode : noCountry
}

/** The default of a date comes as JSON. */
function readDateDefault(field: ServerFormField): ServerFormField {
  // The text '"1990-02-01"' becomes 1990-02-01, while broken JSON, JSON null or no default becomes
  // an empty string.
  return field.widget === 'Date' ? { ...field, defaultValue: parseJson(field.defaultValue) ?? '' } : field
}

function parseJson(text: unknown): unknown {
  try {
    return typeof text === 'string' ? JSON.parse(text) : undefined
  } catch {
    return undefined
  }
}
