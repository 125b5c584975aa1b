import { usePageConfirm } from '@/core/app/ui-state/dialogs'
import type { DialogOptions } from '@/core/app/ui-state/dialogs'

/** Asks the customer and tells whether they have confirmed. The question leaves with its page, which counts as no. */
export function useConfirmation(): (options: DialogOptions) => Promise<boolean> {
  const confirm = usePageConfirm()
  let isAsking = false

  return async (options) => {
    // The second of two quick taps comes before the dialog covers the button.
    if (isAsking) return false
    isAsking = true
    const isConfirmed = await confirm(options)
    isAsking = false
    return isConfirmed
  }
}
