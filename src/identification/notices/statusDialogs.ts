import type { Translate } from '@/core/app/i18n'
import { DialogAction, PresetName, type DialogRequest } from '@/core/app/ui-state/dialogs'
import { StringUtils } from '@/core/utils/text'
import { IdentificationStatusModalPreset as Preset } from '../state/enums'
import { obstacles } from '../state/obstacles'

/** The dialog that tells the customer why they cannot go on; none for NONE. */
export function getStatusDialog(preset: Preset, $t: Translate, phone: string): DialogRequest | undefined {
  if (preset === Preset.NONE) return undefined
  const { title, text, cmsKey, button, icon, routeName } = obstacles[preset]
  return {
    presetName: cmsKey ? PresetName.CMS_MODAL : PresetName.ALERT_WARNING,
    options: {
      title: $t(title, { mobile: StringUtils.useUnbreakableCharacters(phone) }),
      ...(text && { confirmMessage: $t(text) }),
      ...(cmsKey && { cmsKey, fullHeight: false }),
      buttons: [
        {
          label: $t(button),
          ...(icon && { iconName: icon }),
          ...(routeName && { action: DialogAction.CONFIRM }),
        },
      ],
    },
  }
}
