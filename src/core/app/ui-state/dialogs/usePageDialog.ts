import { noop } from '@/core/async'
import { useWhileShown } from '@/core/utils/dom'
import type { DialogRequest } from './dialog'
import { useDialogs, type DialogHandle } from './dialogs.store'

/** For dialogs whose buttons act for the component that shows them: they leave with it. */
export function usePageDialog(): (request: DialogRequest) => DialogHandle {
  const { showDialog, closeDialog } = useDialogs()
  const shownIds = new Set<string>()

  useWhileShown(noop, () => {
    shownIds.forEach(closeDialog)
    shownIds.clear()
  })

  return (request) => {
    const dialog = showDialog(request)
    shownIds.add(dialog.id)
    return dialog
  }
}
