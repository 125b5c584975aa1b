import { DialogAction, PresetName, useAsk, type DialogButton, type DialogOptions } from '@/core/app/ui-state/dialogs'
import { StringUtils } from '@/core/utils/text'

interface StepDialog extends DialogOptions {
  presetName?: PresetName
  /** Plain text, often the server's. */
  message: string
  /** The first one gets the focus. */
  buttons?: readonly DialogButton[]
}

/** The dialogs of a step, which leave with it. A warning unless another preset is named. */
export function useStepDialog(id: string) {
  const askPlainly = useAsk()

  function ask({ presetName = PresetName.ALERT_WARNING, message, buttons = [], ...options }: StepDialog) {
    const [first, ...others] = buttons
    return askPlainly({
      id,
      presetName,
      options: {
        ...options,
        confirmMessage: StringUtils.escapeSpecialCharacters(message),
        buttons: [{ ...first, isAutofocus: true }, ...others],
      },
    })
  }

  /** True when the customer has answered, in whatever way, and the step is still there to go on. */
  async function tell(dialog: StepDialog): Promise<boolean> {
    return Boolean(await ask(dialog))
  }

  /** True when the customer has confirmed. */
  async function confirm(question: StepDialog): Promise<boolean> {
    return (await ask({ presetName: PresetName.CONFIRM, ...question })) === DialogAction.CONFIRM
  }

  return { ask, tell, confirm }
}
