/*
 * Watches the payments module for a loading error, and runs the alert, the reset and the
 * navigation strictly in that order.
 */
import { watch } from 'vue'
import { useAppRouter } from '@/core/app/stores/router'
import { PresetName, useAsk } from '@/core/app/ui-state/dialogs'
import { RouteName } from '@/core/routing'
import { usePaymentsModule } from '../store/payments.module'
import { messageOf } from '../messageOf'

/** Says why a list could not be loaded, and then leads home. */
export function useLoadingErrorAlert(): void {
  const { state, actions } = usePaymentsModule()
  const router = useAppRouter()
  const ask = useAsk()

  watch(
    () => state.loadingError,
    async (error) => {
      // The reset to null below wakes this watcher again, and it stops here.
      if (!error) return
      const answer = await ask({ presetName: PresetName.ALERT_ERROR, options: { confirmMessage: messageOf(error) } })
      // Without an answer the error stays in the state and the customer on the page.
      if (!answer) return
      actions.setLoadingError(null)
      await router.push({ name: RouteName.HOME })
    },
  )
}
