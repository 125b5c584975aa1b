import { useI18n } from '@/core/app/i18n'
import { askAnywhere, DialogAction, PresetName, type DialogRequest } from '@/core/app/ui-state/dialogs'
import type { PushSettingsQuestion } from '@/device/push'
import type { UpdateDialogs } from '@/device/services/update'

/** True when the customer has pressed the confirming button. */
async function ask(request: DialogRequest): Promise<boolean> {
  return (await askAnywhere(request)) === DialogAction.CONFIRM
}

export function askForPushSettings({ title, message, buttons }: PushSettingsQuestion): Promise<boolean> {
  return ask({
    presetName: PresetName.CONFIRM,
    options: { title, confirmMessage: message, buttons: [{ label: buttons.accept }, { label: buttons.cancel }] },
  })
}

export function createUpdateDialogs(): UpdateDialogs {
  const { $t } = useI18n()
  return {
    ask({ isMandatory }) {
      const texts = {
        title: $t('DUV2_MOBILE_UPDATE_APK_TITLE'),
        confirmMessage: $t('DUV2_MOBILE_UPDATE_APK_MESSAGE'),
        isForEverybody: true,
      }
      const update = { action: DialogAction.CONFIRM, label: $t('DUV2_MOBILE_UPDATE_APK_BTN_UPDATE') }
      const postpone = { label: $t('DUV2_MOBILE_UPDATE_APK_BTN_POSTPONE') }
      if (!isMandatory) {
        return ask({ presetName: PresetName.CONFIRM, options: { ...texts, buttons: [update, postpone] } })
      }
      return ask({
        // The one preset with a single button; it is no warning for the trackers, though.
        presetName: PresetName.ALERT_WARNING,
        options: {
          ...texts,
          analyticsModalType: undefined,
          buttons: [update],
          isCloseAllowed: false,
          isOverlayCloseAllowed: false,
        },
      })
    },
    loading: () => ({
      title: $t('DUV2_MOBILE_LOADING_APK_TITLE'),
      message: $t('DUV2_MOBILE_LOADING_APK_MESSAGE'),
    }),
  }
}
