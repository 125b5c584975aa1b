/*
 * Carries the customer's choice about bet pushes through the phone's permission, the consent and
 * the saved settings, then shows the result and goes back. Creating it already starts the sync of
 * the push configuration and the fetch of the settings, without waiting for either. The check from
 * useVisit is repeated after each wait in save and after the dialog, so that a choice is not
 * carried on once the visit has changed.
 */
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { askAnywhere, DialogAction, PresetName } from '@/core/app/ui-state/dialogs'
import { useUserStore, useVisit } from '@/customer/session'
import { PushNotificationPermission } from '@/device/push'
import { ButtonKind, IconName, IconSize } from '@/ui-kit/enums'
import { shallowReadonly, shallowRef } from 'vue'
import { BetOutcomePushChoice } from '../BetOutcomePushChoice'
import { usePushNotificationSettingsStore } from '../pushNotificationSettings.store'
import { subscribePushNotifications, syncPushNotificationsConfig } from '../pushService.store'

const { ALL, POSTPONE, WIN_ONLY } = BetOutcomePushChoice

/** The customer's choice about pushes on the outcome of bets, from the first offer to the way back. */
export function useBetPushOffer() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const settings = usePushNotificationSettingsStore()
  const rememberVisit = useVisit()

  // ALL is preselected only when settings were saved before with win-only off; in the other cases
  // it is WIN_ONLY.
  const selectedInput = shallowRef(settings.wasSaved() && !settings.isWinOnlyBetOutcomePushEnabled ? ALL : WIN_ONLY)
  const isSaving = shallowRef(false)
  const isSaved = shallowRef(false)

  void syncPushNotificationsConfig()
  void settings.fetchSettings()

  async function showResult(isEnabled: boolean) {
    const result = isEnabled
      ? {
          iconName: IconName.CHECK_OUTLINE,
          title: $t('DUV2_PUSH_BETS_MODAL_ENABLED_TTL'),
          confirmMessage: $t('DUV2_PUSH_BETS_MODAL_ENABLED_MSG'),
        }
      : {
          iconName: IconName.BELL_OFF,
          title: $t('DUV2_PUSH_BETS_MODAL_DISABLED_TTL'),
          confirmMessage: $t('DUV2_PUSH_BETS_MODAL_DISABLED_MSG'),
        }
    const close = { label: $t('JSP_PCL_FBOT_CLOSE'), kind: ButtonKind.BASE, action: DialogAction.MODAL_CLOSE }
    await askAnywhere({
      presetName: isEnabled ? PresetName.ALERT_SUCCESS : PresetName.ALERT_ERROR,
      options: { ...result, fullHeight: true, iconSize: IconSize.SIZE_80, buttons: [close] },
    })
  }

  /** False when the phone has not allowed pushes, or the customer or the page is gone. */
  async function save(choice: BetOutcomePushChoice, isSameVisit: () => boolean): Promise<boolean> {
    if ((await subscribePushNotifications()) !== PushNotificationPermission.GRANTED || !isSameVisit()) return false
    // Postponing writes neither consent nor settings, yet it counts as done once the phone has
    // granted the permission.
    if (choice === POSTPONE) return true
    await useUserStore().enablePushConsent()
    if (!isSameVisit()) return false
    await settings.saveSettings({ isBetOutcomePushEnabled: true, isWinOnlyBetOutcomePushEnabled: choice === WIN_ONLY })
    return isSameVisit()
  }

  async function submit() {
    // Choice and visit are taken before the first wait, so a later change of the selection affects
    // neither what is saved nor which result is shown.
    const choice = selectedInput.value
    const isSameVisit = rememberVisit()
    isSaving.value = true
    // The finally also ends the saving state when a request fails; the error then goes on to the
    // caller, and no result is shown.
    isSaved.value = await save(choice, isSameVisit).finally(() => (isSaving.value = false))
    if (!isSaved.value) return
    await showResult(choice !== POSTPONE)
    // The visit may have changed while the dialog was open, and going back would then move
    // somebody from another page.
    if (isSameVisit()) router.back()
  }

  return { selectedInput, isSaving: shallowReadonly(isSaving), isSaved: shallowReadonly(isSaved), submit }
}
