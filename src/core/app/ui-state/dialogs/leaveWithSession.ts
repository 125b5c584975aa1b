import { useAuthStore } from '@/core/app/stores/session'
import { effectScope, watch } from 'vue'
import { useDialogs, type DialogHandle } from './dialogs.store'

/** What one customer is told is not for the next: the dialog closes when the session ends in which it was shown. */
export function leaveWithSession(dialog: DialogHandle): DialogHandle {
  const auth = useAuthStore()
  const { closeDialog } = useDialogs()
  // Not that of the component that shows the dialog, which may leave sooner.
  const scope = effectScope(true)
  scope.run(() =>
    watch(
      () => auth.isLoggedIn,
      (isLoggedIn) => isLoggedIn || closeDialog(dialog.id),
      { flush: 'sync' },
    ),
  )
  void dialog.promise.finally(() => scope.stop())
  return dialog
}
