import { CaptchaStatus, CaptchaThemeSetting, CaptchaType, Theme, type CaptchaConfig } from '@/api'
import { CaptchaRequesterStrategy, ReCaptchaTheme } from '@/forms/core/captchaVocabulary'

export interface CaptchaSettings {
  isEnforced: boolean
  isEnabledToShow: boolean
  captchaType: CaptchaType
  siteKey: string
  theme: ReCaptchaTheme
  /** Whoever asks puts itself in its place. */
  captchaRequesterStrategy: CaptchaRequesterStrategy
}

type Config = Partial<CaptchaConfig> | null | undefined

interface ChoiceFields {
  status: 'loginCaptchaStatus' | 'registrationCaptchaStatus' | 'passwordRecoveryCaptchaStatus'
  type: 'loginCaptchaType' | 'registrationCaptchaType' | 'passwordRecoveryCaptchaType'
}

/** Where the server's choice for each requester stands. */
const fields: Readonly<Partial<Record<CaptchaRequesterStrategy, ChoiceFields>>> = {
  [CaptchaRequesterStrategy.LOGIN]: { status: 'loginCaptchaStatus', type: 'loginCaptchaType' },
  [CaptchaRequesterStrategy.REGISTRATION]: { status: 'registrationCaptchaStatus', type: 'registrationCaptchaType' },
  [CaptchaRequesterStrategy.RESTORE_PASSWORD]: {
    status: 'passwordRecoveryCaptchaStatus',
    type: 'passwordRecoveryCaptchaType',
  },
}

export function getReCaptchaTheme(setting: CaptchaThemeSetting, appTheme: Theme = Theme.DARK): ReCaptchaTheme {
  switch (setting) {
    case CaptchaThemeSetting.DARK:
      return ReCaptchaTheme.DARK
    case CaptchaThemeSetting.LIGHT:
      return ReCaptchaTheme.LIGHT
    case CaptchaThemeSetting.UI_INVERT:
      return appTheme === Theme.DARK ? ReCaptchaTheme.LIGHT : ReCaptchaTheme.DARK
    case CaptchaThemeSetting.UI_MATCH:
      if (appTheme !== Theme.DARK && appTheme !== Theme.LIGHT) throw new Error(`Unknown theme ${appTheme}`)
      // The light widget goes with either.
      return ReCaptchaTheme.LIGHT
    default:
      throw new Error(`ReCaptcha theme:${String(setting)} is not implemented`)
  }
}

/** One that this client does not know counts as light: no form with a captcha could be drawn otherwise. */
const readThemeSetting = (config: Config): CaptchaThemeSetting =>
  Object.values(CaptchaThemeSetting).find((known) => known === config?.recaptcha?.theme) ?? CaptchaThemeSetting.LIGHT

export const findSiteKey = (config: Config, type: CaptchaType): string =>
  config?.recaptcha?.siteKeys.find(({ captchaType }) => captchaType === type)?.key ?? ''

export function readCaptchaSettings(
  config: Config,
  requester: CaptchaRequesterStrategy,
  wantedType?: CaptchaType | null,
): CaptchaSettings {
  const chosen = fields[requester]
  const captchaType = wantedType || (chosen && config?.[chosen.type]) || CaptchaType.RECAPTCHA
  return {
    isEnforced:
      requester === CaptchaRequesterStrategy.DEFAULT ||
      (chosen !== undefined && config?.[chosen.status] === CaptchaStatus.ENFORCED),
    isEnabledToShow: true,
    captchaType,
    siteKey: findSiteKey(config, captchaType),
    theme: getReCaptchaTheme(readThemeSetting(config)),
    captchaRequesterStrategy: CaptchaRequesterStrategy.DEFAULT,
  }
}
