import type { DialogOptions } from './dialog'
import { DialogAction, PresetName } from './enums'
import { usePageDialog } from './usePageDialog'

/** Asks a question; `label` is that of its confirming button. Leaving the page is a no. */
export function usePageConfirm(): (question: DialogOptions, label?: string) => Promise<boolean> {
  const showPageDialog = usePageDialog()

  return async (question, label) => {
    let isConfirmed = false
    const options = label === undefined ? question : { ...question, buttons: [{ label }] }
    const dialog = showPageDialog({ presetName: PresetName.CONFIRM, options })
    dialog.subscribe({ [DialogAction.CONFIRM]: () => (isConfirmed = true) })
    await dialog.promise
    return isConfirmed
  }
}
