/*
 * Supplies the consent switches and carries out their taps. The rows are computed from the user
 * and push stores, so a tap changes the stores and never a row. `toggle` chooses between
 * confirming the address, asking before an unsubscription and saving at once; each save goes
 * through `setConsent`, which first waits for the load of this opening.
 */
import { useI18n } from '@/core/app/i18n'
import { DialogAction, useConfirm } from '@/core/app/ui-state/dialogs'
import { noop } from '@/core/async'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { subscribePushNotifications, syncPushNotificationsConfig, usePushNotificationsStore } from '@/support'
import { computed, onBeforeMount } from 'vue'
import { useFailureDialog } from '../shared/useFailureDialog'
import { getConsentRows, isWhole, NotificationConsentKey, type ConsentRow } from './consents'
import { useLoadBeforeSaving } from './useLoadBeforeSaving'

/**
 * Supplied by the caller, which owns the e-mail confirmation and the push settings.
 */
interface Neighbours {
  askToConfirmEmail: () => void
  reloadPushSettings: () => Promise<void>
}

export function useConsents({ askToConfirmEmail, reloadPushSettings }: Neighbours) {
  const { $t } = useI18n()
  const user = useUserStore()
  const customer = useCustomerDataStore()
  const push = usePushNotificationsStore()
  const confirm = useConfirm()
  const tellFailure = useFailureDialog()
  const { isReady, failure, reload } = useLoadBeforeSaving(user.getNotificationConsents)
  onBeforeMount(syncPushNotificationsConfig)

  async function setConsent(key: NotificationConsentKey, isGiven: boolean): Promise<void> {
    // The order matters: the wait brings the fresh consents, which are then tested for
    // completeness. If the load fails, the error leaves from here, before the `try`, and opens no
    // dialog.
    if (!(await isReady()) || !isWhole(user.consents)) return
    try {
      await user.updateNotificationConsents({ [key]: isGiven })
    } catch (error) {
      // The switches go back to what the server holds. One failure is enough to tell.
      reload(true).catch(noop)
      await tellFailure(error, $t('JSPDEP_UKASH_DECLINED'))
    }
  }

  async function unsubscribe(key: NotificationConsentKey): Promise<void> {
    const isConfirmed = await confirm({
      title: $t('DUV2_CONFIRM_EMAIL_NOTIFICATIONS_DISABLE_CAPTION'),
      confirmMessage: $t('DUV2_CONFIRM_EMAIL_NOTIFICATIONS_DISABLE_MESSAGE'),
      // The other way round than in the preset, whose first button confirms.
      buttons: [
        { label: $t('DUV2_LATER'), action: DialogAction.MODAL_CLOSE },
        { label: $t('DUV2_UNSUBSCRIBE'), action: DialogAction.CONFIRM },
      ],
    })
    // Declining saves nothing, and the switch stays on because its row reads the store.
    if (isConfirmed) await setConsent(key, false)
  }

  async function toggle({ id, isEnabled }: ConsentRow): Promise<void> {
    const isEmail = id === NotificationConsentKey.EMAIL
    const isPush = id === NotificationConsentKey.PUSH_NOTIFICATION
    // An unconfirmed address comes first, so its tap never changes the consent. Switching off
    // e-mail or pushes asks first, while SMS flips at once. Switching pushes on saves the consent,
    // reloads the push settings and, unless already allowed, subscribes the phone, all started
    // together.
    if (isEmail && !customer.isEmailConfirmed) askToConfirmEmail()
    else if (isEnabled && (isEmail || isPush)) await unsubscribe(id)
    else if (!isPush) await setConsent(id, !isEnabled)
    else await Promise.all([setConsent(id, true), reloadPushSettings(), push.isAllowed || subscribePushNotifications()])
  }

  return {
    rows: computed(() => getConsentRows(user.consents, push)),
    /** Of a load without which the page is incomplete. */
    failure: computed(() => (isWhole(user.consents) ? undefined : failure.value)),
    reload,
    toggle,
  }
}
