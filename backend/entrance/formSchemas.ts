/*
 * Describes input rules as JSON schemas, some for whole forms that are looked up by name and some
 * for single values that those forms share.
 */
import type { FormSchemaName } from '@/api'

const captchaAnswer = { type: 'string' }
export const email = { type: 'string', pattern: String.raw`^[^@\s]+@[^@\s]+\.[^@\s]+$` }
export const phone = {
  type: 'object',
  required: ['prefix', 'suffix'],
  properties: { prefix: { type: 'string', enum: ['7'] }, suffix: { type: 'string', pattern: String.raw`^9\d{9}$` } },
}
export const pwd = { type: 'string', minLength: 8, pattern: String.raw`^(?=.*[A-Za-z])(?=.*\d)\S+$` }
/**
 * Amounts are text of at most nine whole digits and two decimals: "1500.5" passes, "0.50" and "01"
 * fail.
 */
export const limitPattern = String.raw`^[1-9]\d{0,8}(\.\d{1,2})?$`

/**
 * Makes every property required. CUSTOMER_LIMITS is written out because its type may be missing.
 */
const formOf = (properties: object) => ({ type: 'object', required: Object.keys(properties), properties })

/** The rules of the forms that clients ask for by name. */
export const formSchemas: Partial<Record<FormSchemaName, object>> = {
  RESTORE_PASSWORD_SEND_LINK_TO_EMAIL: formOf({ email, captchaAnswer }),
  RESTORE_PASSWORD_SEND_SMS_TO_PHONE: formOf({ phone, captchaAnswer }),
  RESTORE_PASSWORD_BY_EMAIL: formOf({ pwd }),
  RESTORE_PASSWORD_BY_PHONE: formOf({ pwd }),
  CHANGE_PASSWORD: formOf({ oldPassword: { type: 'string' }, newPassword: pwd }),
  CUSTOMER_LIMITS: {
    type: 'object',
    required: ['limit'],
    properties: { type: { type: 'string' }, limit: { type: 'string', pattern: limitPattern } },
  },
}
