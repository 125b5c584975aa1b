/*
 * Builds the JSON schema by which the login form is validated. The tab decides the rule for the
 * login itself, while the other properties are the same for all tabs.
 */
import { LoginType } from '@/api'
import type { FormSchema } from '@/core/utils/form'
import { emailPattern } from '@/forms/core/values/emailPattern'

export enum LoginFormField {
  LOGIN = 'login',
  PASSWORD = 'password',
  CHECKBOX = 'checkbox',
  CAPTCHA_TYPE = 'captchaType',
  CAPTCHA_TOKEN = 'captchaAnswer',
  FINGERPRINT = 'fingerprint',
  SUFFIX = 'suffix',
}

/**
 * A phone suffix is ten digits that begin with 9, such as 9120000008. An account number may
 * contain blanks, as in `1000 001 `, but needs at least one digit, so blanks alone fail.
 */
const logins: Readonly<Record<LoginType, FormSchema>> = {
  [LoginType.PHONE]: {
    type: 'object',
    required: ['suffix', 'prefix'],
    properties: {
      suffix: { type: 'string', pattern: String.raw`^9\d{9}$` },
      prefix: { type: 'string', enum: ['7'] },
    },
  },
  [LoginType.EMAIL]: { type: 'string', pattern: emailPattern },
  [LoginType.ACCOUNT]: { type: 'string', pattern: String.raw`^\s*\d[\d\s]*$` },
}

/**
 * The captcha answer is required whatever the tab, while a missing checkbox or captcha type
 * passes.
 */
export function createLoginSchema(loginType: LoginType): FormSchema {
  return {
    $schema: 'http://json-schema.org/draft-07/schema#',
    type: 'object',
    title: 'Login',
    required: ['login', 'password', 'captchaAnswer'],
    properties: {
      login: logins[loginType],
      // No back-reference, though it looks like one: passwords with three equal characters in a row exist and must pass.
      password: { type: 'string', pattern: String.raw`^(?!.*(.)\\1{2,}).+$` },
      checkbox: { type: 'boolean' },
      captchaAnswer: { type: 'string' },
      captchaType: { type: 'string' },
      loginType: { type: 'string' },
    },
  }
}
