import type { FormSchema } from '@/core/utils/form'
import type { FormOutput } from '@/forms/engine/schema'

/** Six digits from the authenticator app, or the eight of a reserve key, which is shown in two groups. */
export const TwoFactorAuthenticationSecret: FormSchema = {
  $schema: 'http://json-schema.org/draft-07/schema#',
  type: 'object',
  required: ['code'],
  properties: { code: { type: 'string', pattern: String.raw`^\s*(?:(?:\d\s*){6}|(?:\d\s*){8})$` } },
}

/** The code of a submitted form, if it may be sent. The form itself leads to a field with an error. */
export function readCode({ errors, formData: { code } }: FormOutput): string | undefined {
  return !errors && typeof code === 'string' ? code.replace(/\s/g, '') : undefined
}
