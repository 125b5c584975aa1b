/** In the order of the form. */
export enum PersonalDataField {
  PHONE = 'phone',
  EMAIL = 'email',
  CURRENCY = 'currency',
  COUNTRY = 'country',
  CITY = 'city',
  ADDRESS = 'address',
}

const text = { type: 'string' }

/** The form's one currency; the server never sees this value. */
export const CURRENCY_OPTION = 'reason1'

/** At least three Cyrillic letters, in at most three words. The look-ahead keeps a long wrong text from taking long. */
export const cityPattern = '^N/A$|^(?=(?:[- ]?[а-яА-ЯёЁ]){3})[а-яА-ЯёЁ]+(?:[- ][а-яА-ЯёЁ]+){0,2} *$'
export const addressPattern = String.raw`^N/A$|^[-:№;/(),.а-яА-ЯёЁ\s\d]+$`

/** Only city and address have rules: a fault in a field that the customer cannot edit would bar every save. */
export const personalDataSchema = {
  type: 'object',
  properties: {
    phone: { type: 'object', properties: { prefix: text, suffix: text } },
    email: text,
    currency: { ...text, enum: [CURRENCY_OPTION] },
    country: text,
    city: { ...text, pattern: cityPattern },
    address: { ...text, pattern: addressPattern },
  },
}
