import { noop, promiseTimeout } from '@/core/async'
import { useAnalytics } from '@/device/services/analytics'
import { shallowRef } from 'vue'
import { usePaymentsModule } from '../store/payments.module'

/** Whoever wants their money back should not wait longer for its sum. */
const loadingTimeout = 5_000

/** offered ──▶ cancelling ──▶ asking ──▶ cancelling ──▶ cancelled, or back to offered. */
export function useWithdrawalsCancelling() {
  const { actions } = usePaymentsModule()
  const phase = shallowRef<'offered' | 'asking' | 'cancelling' | 'cancelled' | 'over'>('offered')
  const returnedAmount = shallowRef(0)

  /** The question names the sum, and more may have been requested since it was loaded. */
  async function ask() {
    if (phase.value !== 'offered') return
    useAnalytics().clickMap({ withdrawalCancel: 'true' })
    phase.value = 'cancelling'
    await promiseTimeout({ promise: actions.loadWithdrawalStats(), timeout: loadingTimeout }).catch(noop)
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
