/*
 * Ties dialogs to the Vue scope that opened them: their ids gather in one list, and the end of the
 * scope closes them. The alert for loading errors builds on this, and asks after its wait whether
 * the page is still there.
 */
import { onScopeDispose, watch } from 'vue'
import { useAppRouter } from '@/core/app/stores/router'
import { PresetName, useDialogs, type DialogHandle, type DialogRequest } from '@/core/app/ui-state/dialogs'
import { RouteName } from '@/core/routing'
import { StringUtils } from '@/core/utils/text'
import { usePaymentsModule } from '../store/payments.module'

/** Dialogs that leave with their page. Once it has been left, none opens. */
export function usePageDialogs() {
  const { showDialog, closeDialog } = useDialogs()
  const opened: string[] = []
  let isLeft = false
  // Needs an active scope, so the composable has to be called during a component's setup.
  onScopeDispose(() => {
    isLeft = true
    for (const id of opened) closeDialog(id)
  })

  function show(request: DialogRequest): DialogHandle | undefined {
    if (isLeft) return undefined
    const dialog = showDialog(request)
    opened.push(dialog.id)
    return dialog
  }

  return { show, isLeft: () => isLeft }
}

/** Says why a list could not be loaded, and then leads home. */
export function useLoadingErrorAlert(): void {
  const { state, actions } = usePaymentsModule()
  const router = useAppRouter()
  const { show, isLeft } = usePageDialogs()

  watch(
    () => state.loadingError,
    async (error) => {
      if (!error) return
      const confirmMessage = StringUtils.escapeSpecialCharacters(error.message)
      // `show` gives undefined once the page has been left; the wait then ends at once.
      await show({ presetName: PresetName.ALERT_ERROR, options: { confirmMessage } })?.promise
      // The end of the page may also be what closed the alert, and then nobody should be sent home
      // from the next page.
      if (isLeft()) return
      actions.setLoadingError(null)
      await router.push({ name: RouteName.HOME })
    },
  )
}
