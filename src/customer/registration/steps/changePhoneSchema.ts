import { FormFieldName } from '@/api'
import { isRecord } from '@/core/guards'
import type { FormSchema } from '@/core/utils/form'
import { readJsonSchema, type RegistrationForm } from '../forms/serverForm'
import { RegistrationFieldPath } from '../forms/vocabulary'

/** The rules of a phone number come with the form that asks for the code. Throws when they are not there. */
export function getChangePhoneSchema(phoneCheckForm: RegistrationForm | null): FormSchema {
  if (!phoneCheckForm) throw new Error('Change phone form corrupted')
  const { properties } = readJsonSchema(phoneCheckForm)
  const phone = isRecord(properties) && properties[FormFieldName.PHONE_INPUT]
  if (!phone) throw new Error('Change phone form phone input schema corrupted')
  return {
    $schema: 'http://json-schema.org/draft-07/schema#',
    title: 'RegistrationChangePhone',
    type: 'object',
    required: [FormFieldName.PHONE_INPUT],
    properties: {
      [FormFieldName.PHONE_INPUT]: phone,
      [RegistrationFieldPath.CAPTCHA_TOKEN]: { type: 'string' },
      [RegistrationFieldPath.CAPTCHA_TYPE]: { type: 'string' },
    },
  }
}
