/*
 * Maps steps of the PIN flow to dialog requests, shows the one that belongs to a given step and
 * turns the customer's answer into the next move. Accepting the offer leads to the creation step,
 * while closing a dialog leaves through the exits that the caller hands in.
 */
import { useI18n } from '@/core/app/i18n'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { DialogAction, PresetName, useAsk, useDialogs, type DialogRequest } from '@/core/app/ui-state/dialogs'
import { IconName, ModalWidth } from '@/ui-kit/enums'
import { usePinCodeModule } from './pinCode.module'
import { PinCodeStep } from './PinCodeStep'
import type { usePinCodeExits } from './usePinCodeExits'

/**
 * Shared by all these dialogs, so a new step can take down the previous one's.
 */
const dialogId = 'PinCode'

type Exits = Pick<ReturnType<typeof usePinCodeExits>, 'handleClose' | 'openRestorePage'>

/** The dialogs that some steps show over the pad. Closing one ends the flow. */
export function usePinCodeDialogs({ handleClose, openRestorePage }: Exits) {
  const { $t } = useI18n()
  const siteConfig = useSiteConfigStore()
  const { closeDialog } = useDialogs()
  const ask = useAsk()
  const { state, mutations } = usePinCodeModule()

  const success = (title: string, confirmMessage: string): DialogRequest => ({
    presetName: PresetName.ALERT_SUCCESS,
    options: { title, confirmMessage },
  })

  function offer(): DialogRequest {
    // The counter starts at 0: with a limit of 3, the third offer finds it at 2.
    const isLastOffer = state.pinCodeModalCounter === siteConfig.pinCodeModalShowLimit - 1
    return {
      presetName: PresetName.CONFIRM,
      options: {
        iconName: IconName.SHIELD_LOCK,
        width: ModalWidth.SMALL,
        title: $t('DUV2_SET_PIN_CODE_TITLE'),
        confirmMessage: $t('DUV2_SET_PIN_CODE_DESCRIPTION'),
        buttons: [
          { label: $t('DUV2_SET_PIN_CODE') },
          { label: isLastOffer ? $t('DUV2_DONT_SHOW_AGAIN') : $t('DUV2_SET_PIN_CODE_LATER') },
        ],
      },
    }
  }

  // Functions, so that the counter and the reset error are read when the dialog opens, not at
  // setup.
  const dialogs: Partial<Record<PinCodeStep, () => DialogRequest>> = {
    [PinCodeStep.MODAL_CREATE]: offer,
    [PinCodeStep.MODAL_CREATE_SUCCESS]: () =>
      success($t('DUV2_PIN_CODE_IS_SET_TITLE'), $t('DUV2_PIN_CODE_IS_SET_DESCRIPTION')),
    [PinCodeStep.MODAL_UPDATE_SUCCESS]: () =>
      success($t('DUV2_PIN_CODE_IS_CHANGED_TITLE'), $t('DUV2_PIN_CODE_IS_CHANGED_DESCRIPTION')),
    [PinCodeStep.TOKEN_EXPIRED]: () => ({
      presetName: PresetName.ALERT_WARNING,
      options: {
        topBarText: $t('DUV2_PIN_RESTORE_TITLE'),
        confirmMessage: state.resetErrorMessage || $t('DUV2_DEVICE_RECOVER_OLD_LINK'),
        fullHeight: true,
        isFullHeightCentered: false,
      },
    }),
  }

  async function endFlow() {
    // Both are copied first, because setResetToken puts isPhoneReset back to false. Without a step
    // the flow is already over and nothing is left to close.
    const { step, isPhoneReset } = state
    if (!step) return
    if (step === PinCodeStep.TOKEN_EXPIRED) {
      mutations.setResetToken({ value: '' })
      // The server checks a code only with the new PIN. One wrong digit must not cost the customer the whole login.
      if (isPhoneReset) return openRestorePage()
    }
    await handleClose()
  }

  async function showDialogOf(step: PinCodeStep): Promise<void> {
    closeDialog(dialogId)
    const request = dialogs[step]?.()
    if (!request) return
    // The step may change while the dialog is open, so the state is read again afterwards.
    // Confirming a success or expiry dialog changes no step here.
    const answer = await ask({ ...request, id: dialogId })
    if (answer === DialogAction.MODAL_CLOSE) await endFlow()
    else if (answer && state.step === PinCodeStep.MODAL_CREATE) mutations.setStep(PinCodeStep.CREATE)
  }

  return { showDialogOf }
}
