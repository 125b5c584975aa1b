import { useThemeStore } from '@/core/app/ui-state/theme'
import { captchaChallengeWasShown, LoginMethod, useCaptchaStore, useCustomerDataStore } from '@/customer/session'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'

export function useRegistrationAnalytics() {
  const analytics = useAnalytics()

  return {
    registrationSuccess(userId: string) {
      const { firstTheme, theme } = useThemeStore()
      analytics.registrationSuccess({ userId, firstTheme, theme })
    },

    registrationDuration(userId: string, seconds: number) {
      analytics.push(MetrikaGoal.Z_DURATION_REGISTRATION, {
        registration: { durationRegistration: { [seconds]: userId } },
      })
    },

    loggedInSuccess() {
      const fullRegistration = {
        captchaChallengeWasShown: sessionStorage.getItem(captchaChallengeWasShown),
        captcha: useCaptchaStore().registrationCaptchaType,
        loginType: LoginMethod.DEFAULT,
      }
      analytics.push(MetrikaGoal.Z_LOGGED_IN, { login: { ok: { fullRegistration } } })
    },

    yandexZInit() {
      const record = useCustomerDataStore().customerData
      analytics.yandexZInit({
        userId: record?.customerLogin ?? '',
        customerType: record?.vipStatus ? String(record.vipStatus) : undefined,
        country: record?.countryName,
        currentTheme: useThemeStore().theme,
      })
    },

    /** It counts as a failed login too. */
    registrationError(error: { message: string; code: string }) {
      analytics.push(MetrikaGoal.Z_REGISTRATION, { registration: { error } })
      analytics.push(MetrikaGoal.Z_LOGGED_IN, { login: { error } })
    },
  }
}
