import { usePageDialog } from '@/bonuses'
import { DialogAction, PresetName, type DialogOptions } from '@/core/app/ui-state/dialogs'

/** Asks the customer and tells whether they have confirmed. The question leaves with its page, which counts as no. */
export function useConfirmation(): (options: DialogOptions) => Promise<boolean> {
  const showPageDialog = usePageDialog()
  let isAsking = false

  return async (options) => {
    // The second of two quick taps comes before the dialog covers the button.
    if (isAsking) return false
    isAsking = true
    let isConfirmed = false
    const { subscribe, promise } = showPageDialog({ presetName: PresetName.CONFIRM, options })
    subscribe({ [DialogAction.CONFIRM]: () => (isConfirmed = true) })
    await promise
    isAsking = false
    return isConfirmed
  }
}
