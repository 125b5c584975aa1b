import { DialogAction, PresetName, type DialogOptions } from '@/core/app/ui-state/dialogs'
import { usePageDialog } from './usePageDialog'

/** Asks a question whose confirming button has this label. Leaving the page is a no. */
export function usePageConfirm(): (question: DialogOptions, label: string) => Promise<boolean> {
  const showPageDialog = usePageDialog()

  return async (question, label) => {
    let isConfirmed = false
    const dialog = showPageDialog({ presetName: PresetName.CONFIRM, options: { ...question, buttons: [{ label }] } })
    dialog.subscribe({ [DialogAction.CONFIRM]: () => (isConfirmed = true) })
    await dialog.promise
    return isConfirmed
  }
}
