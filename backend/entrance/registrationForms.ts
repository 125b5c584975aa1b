/*
 * Describes the two steps of a registration: a main form with the customer's data, then a form for
 * the code sent to the phone. Each pairs a list of fields to draw with validation rules, which
 * travel as JSON text inside the form. The second is built anew from the entries it is given, so
 * whatever has to survive until the end must be among them.
 */
import { email, phone, pwd } from './formSchemas.ts'

const text = { type: 'string' }

/**
 * The values in `more` come last and replace the defaults, as the type and title of the phone
 * field do.
 */
const field = (id: string, widget: string, more: object = {}) => ({
  id,
  widget,
  type: 'STRING',
  title: '',
  defaultValue: '',
  hintMessage: '',
  hidden: false,
  disabled: false,
  isFrontOnly: false,
  labels: [],
  options: [],
  ...more,
})

/**
 * The order here is also the order in uiFormSchema, which is read off these ids.
 */
const mainFields = [
  field('PHONE_INPUT', 'Phone', {
    title: { ru: 'Телефон', en: 'Phone' },
    type: 'OBJECT',
    defaultValue: { prefix: '7', suffix: '' },
  }),
  field('EMAIL', 'Email', { title: { ru: 'Электронная почта', en: 'Email' } }),
  field('PASSWORD', 'Password', { title: { ru: 'Пароль', en: 'Password' } }),
  field('BIRTH_DATE', 'Date', {
    title: { ru: 'Дата рождения', en: 'Date of birth' },
    options: [{ key: 'isBirthday', value: 'true' }],
  }),
  field('BONUS_CODE', 'BonusCode', { title: { ru: 'Бонус-код', en: 'Bonus code' } }),
  field('TERMS_CHECKBOX', 'Tsupis1TermsAcceptCheckbox', { type: 'BOOLEAN', defaultValue: 'false' }),
]

export const mainForm = {
  registrationType: 'SIMPLE_PHONE',
  formName: 'main',
  priority: 1,
  schemaId: 'main-1',
  formStep: 'INITIAL',
  stage: null,
  trigger: null,
  affiliateId: null,
  validated: false,
  hasFieldsErrors: false,
  duplicateUser: false,
  failsCount: 0,
  formError: null,
  formErrorCaption: null,
  formSuccess: null,
  uiFormSchema: { order: mainFields.map(({ id }) => id), fields: mainFields },
  formValidationSchema: JSON.stringify({
    type: 'object',
    required: ['PHONE_INPUT', 'EMAIL', 'PASSWORD', 'BIRTH_DATE', 'TERMS_CHECKBOX'],
    properties: {
      PHONE_INPUT: phone,
      EMAIL: email,
      PASSWORD: pwd,
      BIRTH_DATE: text,
      BONUS_CODE: text,
      TERMS_CHECKBOX: { type: 'boolean' },
      // Clients send their hidden values only when these are listed.
      CAPTCHA_ANSWER: text,
      CAPTCHA_TYPE: text,
      ACCEPTED_OFFER: text,
      ACCEPTED_PDA: text,
    },
  }),
}

/** The server remembers nothing of a registration: the entries travel to the client and back as hidden defaults. */
export function codeForm(entries: Readonly<Record<string, unknown>>, step: 'SMS' | 'CALL_PASSWORD_CODE') {
  // Names that begin with CAPTCHA_ are dropped, the other three only on a full match: `code` goes,
  // BONUS_CODE stays. An old `step` must go, or it would stand beside the new one appended below.
  const earlier = Object.entries(entries).filter(([key]) => !/^(CAPTCHA_|(step|code|phoneVerificationType)$)/.test(key))
  const hidden = [...earlier, ['step', step] as const].map(([id, defaultValue]) =>
    field(id, 'Hidden', { hidden: true, defaultValue }),
  )
  return {
    schemaId: 'code-1',
    formStep: step,
    stage: 'PHONE',
    uiFormSchema: { order: ['code'], fields: [...hidden, field('code', 'SmsCode')] },
    formValidationSchema: JSON.stringify({
      type: 'object',
      required: ['code'],
      properties: { code: text, PHONE_INPUT: phone },
    }),
  }
}
