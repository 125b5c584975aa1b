/*
 * Clears what the application has cached, once the customer has agreed, and then shows a success
 * message. With `withServerCookies` the cookies kept by the server go as well.
 */
import { useI18n } from '@/core/app/i18n'
import { logger } from '@/core/logging'
import { useStorageManagerStore } from '@/core/app/stores/root'
import { PresetName, useConfirm, useDialogs } from '@/core/app/ui-state/dialogs'
import { useServerCookies } from './useServerCookies'

export function useCacheClearing({ withServerCookies = false } = {}) {
  const { $t } = useI18n()
  const { showDialog } = useDialogs()
  const confirm = useConfirm()

  function clear() {
    // Not awaited: the local cache is cleared and success is shown without waiting for the server,
    // and a failed request leaves only a line in the log.
    if (withServerCookies)
      useServerCookies()
        .clear()
        .catch((error: unknown) => logger.info('The cookies on the server could not be cleared', error))
    useStorageManagerStore().clearCache()
    showDialog({
      presetName: PresetName.ALERT_SUCCESS_NO_BUTTONS,
      options: { title: $t('DUV2_CLEAR_CACHE_SUCCESS') },
    })
  }

  /** Asks first: the customer's settings on this device go too. */
  async function clearLocalStorage() {
    const isConfirmed = await confirm({
      title: $t('DUV2_CLEAR_CACHE'),
      confirmMessage: $t('DUV2_CLEAR_CACHE_MESSAGE'),
      buttons: [{ label: $t('DUV2_CLEAR') }, { label: $t('DUV2_MOBILE_CANCEL') }],
    })
    if (isConfirmed) clear()
  }

  return { clearLocalStorage }
}
