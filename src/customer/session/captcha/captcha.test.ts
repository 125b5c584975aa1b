import { CaptchaStatus, CaptchaThemeSetting, CaptchaType, Theme, type CaptchaConfig } from '@/api'
import { describe, expect, it } from 'vitest'
import { getReCaptchaTheme, readCaptchaSettings, type CaptchaSettings } from './captchaSettings'
import { CaptchaServiceError } from './CaptchaServiceError'
import { CaptchaRequesterStrategy, isCaptchaModalResult } from '@/forms/core/captchaVocabulary'

const { LOGIN, REGISTRATION, RESTORE_PASSWORD, DEFAULT } = CaptchaRequesterStrategy
const { RECAPTCHA, INVISIBLE_RECAPTCHA, ANDROID_RECAPTCHA } = CaptchaType

describe('the settings of a captcha', () => {
  const config: Partial<CaptchaConfig> = {
    loginCaptchaStatus: CaptchaStatus.ON,
    registrationCaptchaStatus: CaptchaStatus.ENFORCED,
    registrationCaptchaType: INVISIBLE_RECAPTCHA,
    recaptcha: {
      theme: CaptchaThemeSetting.DARK,
      siteKeys: [
        { captchaType: INVISIBLE_RECAPTCHA, key: 'first' },
        { captchaType: INVISIBLE_RECAPTCHA, key: 'second' },
        { captchaType: ANDROID_RECAPTCHA, key: 'phone' },
      ],
    },
  }

  it.each<{ config: typeof config | null; requester: CaptchaRequesterStrategy; type?: CaptchaType; settings: object }>([
    { config: null, requester: LOGIN, settings: { isEnforced: false, captchaType: RECAPTCHA, siteKey: '' } },
    { config: null, requester: DEFAULT, settings: { isEnforced: true, theme: 'light' } },
    { config: { recaptcha: null }, requester: RESTORE_PASSWORD, settings: { isEnforced: false, theme: 'light' } },
    { config, requester: LOGIN, settings: { isEnforced: false, captchaType: RECAPTCHA, theme: 'dark' } },
    { config, requester: REGISTRATION, settings: { isEnforced: true, siteKey: 'first' } },
    { config, requester: REGISTRATION, type: ANDROID_RECAPTCHA, settings: { siteKey: 'phone' } },
  ])('for $requester and $type', ({ config, requester, type, settings }) => {
    const expected: Partial<CaptchaSettings> = { ...settings, captchaRequesterStrategy: DEFAULT }
    expect(readCaptchaSettings(config, requester, type)).toMatchObject(expected)
  })

  it.each([
    { setting: CaptchaThemeSetting.UI_INVERT, app: Theme.DARK, theme: 'light' },
    { setting: CaptchaThemeSetting.UI_INVERT, app: Theme.LIGHT, theme: 'dark' },
    { setting: CaptchaThemeSetting.UI_MATCH, app: Theme.DARK, theme: 'light' },
  ])('draw the widget $theme for $setting and $app', ({ setting, app, theme }) => {
    expect(getReCaptchaTheme(setting, app)).toBe(theme)
  })
})

it.each([
  { value: undefined, isResult: true },
  { value: { captchaResponse: 'token' }, isResult: true },
  { value: { captchaResponse: new CaptchaServiceError() }, isResult: true },
  { value: { captchaResponse: '' }, isResult: false },
  { value: 'token', isResult: false },
])('takes $value for an answer of the captcha dialog: $isResult', ({ value, isResult }) => {
  expect(isCaptchaModalResult(value)).toBe(isResult)
})
