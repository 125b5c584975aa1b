import type { FormSchema } from '@/core/utils/form'

/** Latin letters and digits, at least one of each, and some punctuation: "(-\/" is a range. */
const pattern = String.raw`^(?!^[a-zA-Z!@#$%^_&*)(-\/~]+$)(?![0-9!@#$%^_&*)(-\/~]+$)[A-Za-z0-9!@#$%^_&*)(-\/~]{8,}$`

export const newPasswordSchema: FormSchema = {
  $schema: 'http://json-schema.org/draft-07/schema#',
  type: 'object',
  title: 'Untrusted',
  required: ['password'],
  properties: { password: { type: 'string', minLength: 8, pattern } },
}
