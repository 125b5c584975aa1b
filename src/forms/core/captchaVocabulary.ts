import { CaptchaType } from '@/api'
import { isBoolean, isError, isObject, isOptionalString, isString } from '@/core/guards'

declare module '@/core/bus/payloads' {
  interface OwnedTypes {
    CaptchaType: CaptchaType
  }
}

/** Who asks for a captcha. */
export enum CaptchaRequesterStrategy {
  RESTORE_PASSWORD = 'RESTORE_PASSWORD',
  REGISTRATION = 'REGISTRATION',
  LOGIN = 'LOGIN',
  DEFAULT = 'DEFAULT',
}

export enum ReCaptchaTheme {
  DARK = 'dark',
  LIGHT = 'light',
}

export enum ReCaptchaSize {
  COMPACT = 'compact',
  NORMAL = 'normal',
  INVISIBLE = 'invisible',
}

/** The provider's kind of challenge. */
export enum ReCaptchaWidgetType {
  CHALLENGE_CHECKBOX = 'CHALLENGE_CHECKBOX',
  CHALLENGE_INVISIBLE = 'CHALLENGE_INVISIBLE',
  SCORE = 'SCORE',
}

export enum CaptchaChallengeEvent {
  CHALLENGE_IS_CLOSED = 'challenge-is-closed',
  CHALLENGE_IS_OPENED = 'challenge-is-opened',
}

// Alone in its file, because every start loads it.
export { captchaChallengeWasShown } from './captchaMark'

/** The answer of the captcha dialog; none when the customer has closed it. */
export interface CaptchaModalResult {
  /** A token, or an error when the provider failed. */
  captchaResponse: unknown
}

const widgetTypes: ReadonlySet<unknown> = new Set([
  CaptchaType.RECAPTCHA,
  CaptchaType.INVISIBLE_RECAPTCHA,
  CaptchaType.ANDROID_RECAPTCHA,
])

/** Whether the provider's widget can show a captcha of this type. */
export const isCaptchaType = (value: unknown): value is CaptchaType => widgetTypes.has(value)

export const isReCaptchaTheme = (value: unknown): value is ReCaptchaTheme =>
  value === ReCaptchaTheme.DARK || value === ReCaptchaTheme.LIGHT

export const isNonEmptyCaptchaToken = (value: unknown): value is string => isString(value) && value !== ''

/** The options of a form's captcha field. */
export interface CaptchaWidgetOptions {
  value?: string | undefined
  captchaRequesterStrategy: CaptchaRequesterStrategy
  captchaEnabled: boolean
  reCaptchaTheme: ReCaptchaTheme
  isEnforced: boolean
}

export function isCaptchaWidgetOptions(value: unknown): value is CaptchaWidgetOptions {
  return (
    isObject(value) &&
    isOptionalString(value['value']) &&
    Object.values<unknown>(CaptchaRequesterStrategy).includes(value['captchaRequesterStrategy']) &&
    isBoolean(value['captchaEnabled']) &&
    isReCaptchaTheme(value['reCaptchaTheme']) &&
    isBoolean(value['isEnforced'])
  )
}

export function isCaptchaModalResult(value: unknown): value is { captchaResponse: string | Error } | null | undefined {
  if (value === undefined || value === null) return true
  if (!isObject(value)) return false
  const { captchaResponse } = value
  return isNonEmptyCaptchaToken(captchaResponse) || isError(captchaResponse)
}
