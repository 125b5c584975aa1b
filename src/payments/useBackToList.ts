import { useAppRouter, useRouterStore } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'

/** Back to the list of payment systems, without a second entry for it in the history. */
export function useBackToList(isDeposit: boolean): () => void {
  const router = useAppRouter()
  const history = useRouterStore()
  const name = isDeposit ? RouteName.DEPOSITS : RouteName.WITHDRAWALS

  return () => (history.previousRouteName === name ? router.back() : void router.replace({ name }))
}
