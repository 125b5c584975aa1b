import { getApiClient } from '@/api/client'
import { useI18nStore } from '@/core/app/i18n'
import { useNavigationStore } from '@/core/app/stores/navigation'
import { useRootStore } from '@/core/app/stores/root'
import { useRouterStore } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useApiSettingsStore } from './apiSettings.store'
import { useSyncDateTimeStore } from './syncDateTime.store'
import { withinOneAttempt } from './withinOneAttempt'

/** All that the first page rests on, asked for at once; the first failure ends the start. */
export async function loadInitialData(): Promise<void> {
  // Until it comes the phone's own clock serves.
  void useSyncDateTimeStore().syncServerTime()
  const answers = Promise.all([
    useRootStore().fetchData(),
    useApiSettingsStore().updateApiSettings(),
    useSiteConfigStore().updateSiteConfigSettings(),
    useRouterStore().updateAppRouteConfigs(),
    useNavigationStore().fetchConfig(),
    useI18nStore().loadPrimaryKeys(),
    // The questions above leave together, without waiting for more.
    getApiClient().flush(),
  ])
  await withinOneAttempt(answers)
}
