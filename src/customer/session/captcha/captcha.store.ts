import { CaptchaType } from '@/api'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { defineStore } from 'pinia'
import { computed, toValue, type MaybeRefOrGetter } from 'vue'
import { findSiteKey, readCaptchaSettings } from './captchaSettings'
import type { CaptchaRequesterStrategy } from '@/forms/core/captchaVocabulary'

/** What the server has set up for captchas. All of it follows the site's settings. */
export const useCaptchaStore = defineStore('captcha', () => {
  const siteConfig = useSiteConfigStore()
  const config = computed(() => siteConfig.captcha)

  return {
    captchaSettingsForStrategy: (requester: CaptchaRequesterStrategy, captchaType?: CaptchaType | null) =>
      computed(() => readCaptchaSettings(config.value, requester, captchaType)),
    getSiteKeyByCaptchaType: (captchaType: MaybeRefOrGetter<CaptchaType>) =>
      computed(() => findSiteKey(config.value, toValue(captchaType))),
    registrationCaptchaType: computed(() => config.value?.registrationCaptchaType ?? CaptchaType.RECAPTCHA),
    useIframeForCaptcha: computed(() => config.value?.useIframeForCaptcha ?? false),
    captchaIframeUrl: computed(() => config.value?.captchaIframeUrl ?? ''),
    apiUrl: computed(() => config.value?.captchaApiUrl ?? ''),
  }
})
