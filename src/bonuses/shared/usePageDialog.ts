import { useDialogs, type DialogHandle, type DialogRequest } from '@/core/app/ui-state/dialogs'
import { noop } from '@/core/async'
import { useWhileShown } from '@/core/utils/dom'

/** For a dialog whose buttons act for the page: it leaves with the page. */
export function usePageDialog(): (request: DialogRequest) => DialogHandle {
  const { showDialog, closeDialog } = useDialogs()
  let opened: DialogHandle | undefined
  useWhileShown(noop, () => opened && closeDialog(opened.id))
  return (request) => (opened = showDialog(request))
}
