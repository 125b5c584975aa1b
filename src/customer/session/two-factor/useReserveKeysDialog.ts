/*
 * Shows the reserve keys of the two-factor module in a dialog with a button to copy them and one
 * to close. The keys stay in the module while the dialog is open: copying reads them there, a
 * change of them closes the dialog, and its end empties them.
 */
import { useI18n } from '@/core/app/i18n'
import {
  DialogAction,
  DialogComponent,
  PresetName,
  useCopyToClipboard,
  useDialogs,
  type DialogOptions,
} from '@/core/app/ui-state/dialogs'
import { IconKind, IconName, ModalWidth } from '@/ui-kit/enums'
import { watch } from 'vue'
import { useTwoFactorAuthenticationModule } from './twoFactorAuthentication.module'

const tfaCodesDialogPreset: DialogOptions = {
  modalComponent: DialogComponent.TfaCodesModal,
  codes: [],
  iconName: IconName.CHECK_OUTLINE,
  iconKind: IconKind.SUCCESS,
  width: ModalWidth.SMALL,
  fullHeight: true,
  isFullHeightCentered: false,
}

export function useReserveKeysDialog() {
  const { $t } = useI18n()
  const { copy } = useCopyToClipboard()
  const { showDialog, closeDialog } = useDialogs()
  const { state, getters, actions } = useTwoFactorAuthenticationModule()

  /** Shows the keys that the server has just given, if any. They are shown this once, so the dialog outlives the page. */
  function showReserveKeys(texts: Pick<DialogOptions, 'title' | 'confirmMessage'>, onClose: () => unknown) {
    // Without keys, as after a refused code, no dialog opens and onClose is not called, so the
    // caller's next step does not happen either.
    if (state.reservedKeys.length === 0) return
    const { id, subscribe, promise } = showDialog({
      presetName: PresetName.CONFIRM,
      options: {
        ...tfaCodesDialogPreset,
        ...texts,
        topBarText: $t('JS_MOBILE_SETTINGS_TFAUTH_TITLE'),
        codes: getters.stringifyReservedKeys,
        buttons: [{ label: $t('DUV2_MODAL_COPY') }, { label: $t('DUV2_CLOSE_CUSTOMER_NOTIFICATION') }],
      },
    })
    subscribe({
      [DialogAction.CONFIRM]: () => {
        // Copies the keys as the server gave them, without the spaces inside that the dialog
        // shows.
        const data = state.reservedKeys.join(' ')
        void copy({ data, notificationText: $t('DUV2_COPY_KEYS_TEXT'), isProfileModalTooltip: false })
        return false
      },
      [DialogAction.MODAL_CLOSE]: () => void onClose(),
    })

    // The end of the session takes the keys away, and so off the screen.
    const stop = watch(
      () => state.reservedKeys,
      () => closeDialog(id),
    )
    // The watch stops first: the reset stores a new empty array, which would make it close a
    // dialog that has already ended.
    void promise.finally(() => {
      stop()
      actions.resetReservedKeys()
    })
  }

  return { showReserveKeys }
}
