import { Timer } from '@/core/async'
import { logger } from '@/core/logging'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { downloadFile } from '@/device/phone'
import { getNativeAppConfig, getPhonePlugins } from '@/device/plugins'
import { toCheckPeriod } from '@/device/services/toCheckPeriod'
import { onScopeDispose, watch } from 'vue'
import { findUpdate, type ApkUpdate } from './findUpdate'

export interface UpdateDialogs {
  /** True when the customer wants the update now. */
  ask(update: ApkUpdate): Promise<boolean>
  loading(): { title: string; message: string }
}

/** Offers newer packages of the application as long as the page lives. */
export function offerUpdates(dialogs: UpdateDialogs): void {
  const siteConfig = useSiteConfigStore()
  const auth = useAuthStore()
  let isBusy = false
  /** The customer, or a failure, has put it off until the next period. */
  let isPostponed = false

  async function check(): Promise<void> {
    if (isBusy) return
    isBusy = true
    try {
      let update = readUpdate()
      while (update && (update.isMandatory || !isPostponed)) {
        isPostponed = true
        if (!(await dialogs.ask(update))) return
        // An installation ends this page. Where it goes on, the customer may have backed out of the installer.
        await install(update.url, dialogs.loading())
        update = readUpdate()
      }
    } catch (error) {
      logger.error('[Update] Failed to offer the new package', error)
    } finally {
      isBusy = false
    }
  }

  function readUpdate(): ApkUpdate | undefined {
    const { apkUpdate, apkVersion } = getNativeAppConfig()
    if (!apkUpdate.isEnabled || !getPhonePlugins().packageInstaller) return undefined
    const forCustomer = auth.isLoggedIn ? siteConfig.apkCustomerUpdateData : undefined
    return findUpdate(siteConfig.apkCommonUpdateData, forCustomer, apkVersion)
  }

  watch(
    () => [siteConfig.apkCommonUpdateData, siteConfig.apkCustomerUpdateData, auth.isLoggedIn],
    () => void check(),
    { immediate: true },
  )

  let timer = 0
  onScopeDispose(() => Timer.clearInterval(timer))
  watch(
    () => toCheckPeriod(siteConfig.apkUpdateCheckInterval),
    (period) => {
      Timer.clearInterval(timer)
      if (period === undefined) return
      timer = Timer.setInterval(() => {
        isPostponed = false
        void check()
      }, period)
    },
    { immediate: true },
  )
}

async function install(url: string, { title, message }: { title: string; message: string }): Promise<void> {
  try {
    const file = await new Promise<string>((onSuccess, onError) =>
      downloadFile({ url, loaderTitle: title, message, onSuccess, onError }),
    )
    // The installer refuses a package of another id or another signer.
    await getPhonePlugins().packageInstaller?.install(file, getNativeAppConfig().appId)
  } catch (error) {
    logger.error('[Update] Failed to install the new package', error)
  }
}
