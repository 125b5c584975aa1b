import {
  PresetName,
  usePageDialog,
  type DialogButton,
  type DialogOptions,
  type DialogResolvers,
} from '@/core/app/ui-state/dialogs'
import { useIsStanding } from '@/core/utils/dom'
import { StringUtils } from '@/core/utils/text'

export interface StepDialog extends DialogOptions {
  presetName?: PresetName
  /** Plain text, often the server's. */
  message: string
  /** The first one gets the focus. */
  buttons?: readonly DialogButton[]
}

/** The dialogs of a step, which leave with it. A warning unless another preset is named. */
export function useStepDialog(id: string) {
  const showPageDialog = usePageDialog()
  const isStanding = useIsStanding()

  /** Resolves when the dialog has left, in whatever way: with true when the step is still there to act on that. */
  async function show(dialog: StepDialog, resolvers: DialogResolvers = {}): Promise<boolean> {
    if (!isStanding()) return false
    const { presetName = PresetName.ALERT_WARNING, message, buttons: [first, ...others] = [], ...options } = dialog
    const { subscribe, promise } = showPageDialog({
      id,
      presetName,
      options: {
        ...options,
        confirmMessage: StringUtils.escapeSpecialCharacters(message),
        buttons: [{ ...first, isAutofocus: true }, ...others],
      },
    })
    subscribe(resolvers)
    await promise
    return isStanding()
  }

  return show
}
