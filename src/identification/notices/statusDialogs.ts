import type { Translate } from '@/core/app/i18n'
import { DialogAction, PresetName, type DialogButton, type DialogRequest } from '@/core/app/ui-state/dialogs'
import { StringUtils } from '@/core/utils/text'
import { IdentificationStatusModalPreset as Preset } from '../state/enums'

/** The dialog that tells the customer why they cannot go on; none for NONE. */
export function getStatusDialog(preset: Preset, $t: Translate, phone: string): DialogRequest | undefined {
  const warning = (title: string, message: string, button: DialogButton): DialogRequest => ({
    presetName: PresetName.ALERT_WARNING,
    options: { title: $t(title), confirmMessage: $t(message), buttons: [{ ...button, action: DialogAction.CONFIRM }] },
  })
  const identify = (): DialogButton => ({ label: $t('JS_MOBILE_IDENT_HUB_ESIA_RETRY_BTN'), iconName: 'shield' })

  switch (preset) {
    case Preset.NONE:
      return undefined
    case Preset.IDENTIFICATION_IN_PROGRESS:
      return warning(
        'DUV2_IDENTIFICATION_IN_PROGRESS_MODAL_TITLE',
        'DUV2_IDENTIFICATION_IN_PORGRESS_FOR_DEPOSITS_MODAL',
        { label: $t('DUV2_IDENTIFICATION_CHECK_STATUS_BUTTON') },
      )
    case Preset.IDENTIFICATION_NEEDED:
      return warning('JS_U_NOT_IDENTIFIED', 'DUV2_IDENTIFICATION_NEEDED_FOR_DEPOSITS', identify())
    case Preset.UNREGISTERED_WALLET_ID:
      return warning('DUV2_UNREGISTERED_WALLET_ID_ERROR_TITLE', 'DUV2_UNREGISTERED_WALLET_ID_ERROR_MESSAGE', identify())
    case Preset.REMOVED_ACCOUNT:
      return warning(
        'DUV2_TSUPIS_ACCOUNT_REMOVED_ERROR_TITLE',
        'DUV2_TSUPIS_ACCOUNT_REMOVED_ERROR_TO_SUPPORT_DESCRIPTION',
        { label: $t('DUV2_ERROR_BTN_SUPPORT') },
      )
    case Preset.PASSPORT_EXPIRED:
      return warning(
        'DUV2_IDENTIFICATION_PASSPORT_EXPIRED_ERROR_TITLE',
        'DUV2_IDENTIFICATION_PASSPORT_EXPIRED_ERROR_DESCRIPTION',
        identify(),
      )
    case Preset.CUSTOMER_BLOCKED:
      return {
        presetName: PresetName.CMS_MODAL,
        options: {
          title: $t('DUV2_TSUPIS_LOCKED_CUSTOMER_ERROR_TITLE', {
            mobile: StringUtils.useUnbreakableCharacters(phone),
          }),
          cmsKey: 'DUV2_TSUPIS_LOCKED_CUSTOMER_ERROR_DESCRIPTION',
          fullHeight: false,
          buttons: [{ label: $t('DUV2_CLOSE') }],
        },
      }
  }
}
