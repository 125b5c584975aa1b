import { loadChunkWithRetry } from '@/core/app/stores/root'
import type { Router } from 'vue-router'

/** Knows the customer's last deposit, which no screen needs before somebody taps. */
export async function openDeposits(router: Pick<Router, 'push'>): Promise<void> {
  const usePaymentsDepositsRouter = await loadChunkWithRetry(async () => ({
    // By file: a folder's index would bring all that the folder offers.
    default: (await import('@/payments/depositsRouter')).usePaymentsDepositsRouter,
  }))
  await usePaymentsDepositsRouter({ router }).pushToDepositsPage()
}
