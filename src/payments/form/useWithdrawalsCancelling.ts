import { noop } from '@/core/async'
import { useAnalytics } from '@/device/services/analytics'
import { shallowRef } from 'vue'
import { usePaymentsModule } from '../store/payments.module'

/** offered ──▶ asking ──▶ cancelling ──▶ cancelled, or back to offered. */
export function useWithdrawalsCancelling() {
  const { actions } = usePaymentsModule()
  const phase = shallowRef<'offered' | 'asking' | 'cancelling' | 'cancelled' | 'over'>('offered')
  const returnedAmount = shallowRef(0)

  function ask() {
    useAnalytics().clickMap({ withdrawalCancel: 'true' })
    phase.value = 'asking'
  }

  async function confirm() {
    if (phase.value !== 'asking') return
    useAnalytics().clickMap({ withdrawalCancelRequest: 'true' })
    phase.value = 'cancelling'
    // The store has kept a failure for the page to show.
    const answer = await actions.cancelRequestedWithdrawals().catch(() => undefined)
    returnedAmount.value = answer?.totalAmount ?? 0
    phase.value = answer?.totalCount ? 'cancelled' : 'offered'
  }

  /** Only now: without requested withdrawals the form takes the block away, and its notice with it. */
  function finish() {
    phase.value = 'over'
    actions.loadWithdrawalStats().catch(noop)
  }

  return { phase, returnedAmount, ask, confirm, finish }
}
