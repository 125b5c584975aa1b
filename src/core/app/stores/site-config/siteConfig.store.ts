import { CaptchaStatus, CaptchaThemeSetting, CaptchaType, getSiteConfigSettings, type SettingsConfig } from '@/api'
import { getApiClient } from '@/api/client'
import { useModuleTimersStore, useSyncState } from '@/core/app/stores/modules'
import { defineStore } from 'pinia'
import { computed, shallowRef, type ComputedRef } from 'vue'
import { derivedValues, type SiteConfigBlocks } from './derivedValues'

type DerivedValues = {
  [Name in keyof typeof derivedValues]: ComputedRef<ReturnType<(typeof derivedValues)[Name]>>
}

/** A customer can log in before the settings arrive, and must not be asked for a captcha that nobody has set up. */
const blocksAtStart: SiteConfigBlocks = Object.freeze({
  captcha: {
    loginCaptchaStatus: CaptchaStatus.OFF,
    passwordRecoveryCaptchaStatus: CaptchaStatus.OFF,
    registrationCaptchaStatus: CaptchaStatus.OFF,
    loginCaptchaType: CaptchaType.RECAPTCHA,
    passwordRecoveryCaptchaType: CaptchaType.RECAPTCHA,
    registrationCaptchaType: CaptchaType.RECAPTCHA,
    captchaSecuritySignEnabled: false,
    captchaIframeUrl: null,
    captchaApiUrl: '',
    useIframeForCaptcha: false,
    recaptcha: { theme: CaptchaThemeSetting.LIGHT, siteKeys: [] },
  },
})

/** The server's switches, limits and URLs. Read them where they are used: they change while the application runs. */
export const useSiteConfigStore = defineStore('site-config', () => {
  const blocks = shallowRef(blocksAtStart)
  const values = Object.fromEntries(
    Object.entries(derivedValues).map(([name, derive]) => [name, computed(() => derive(blocks.value))]),
  ) as DerivedValues

  async function updateSiteConfigSettings({ silent = false }: { silent?: boolean } = {}): Promise<void> {
    const answer = await getSiteConfigSettings(getApiClient(), (data) => data.queries.system.siteConfig, {}, { silent })
    // Equal blocks are replaced too: the notice of a planned downtime looks at the clock whenever its block is new.
    blocks.value = Object.freeze({ ...blocks.value, ...answer })
    if (answer.settings) setRefreshIntervals(answer.settings)
  }
  useSyncState((silent) => updateSiteConfigSettings({ silent }), 'site-config')

  return { ...values, updateSiteConfigSettings }
})

function setRefreshIntervals({ modulesDefaultUpdateInterval, modulesCustomUpdateInterval }: SettingsConfig): void {
  const timers = useModuleTimersStore()
  timers.setDefaultTimeout(modulesDefaultUpdateInterval)
  if (!modulesCustomUpdateInterval) return
  timers.setModuleTimeouts(
    Object.fromEntries(modulesCustomUpdateInterval.map(({ name, interval }) => [name, interval])),
  )
}
