import type { Router } from 'vue-router'

/** Knows the customer's last deposit, which no screen needs before somebody taps. */
export async function openDeposits(router: Pick<Router, 'push'>): Promise<void> {
  // By file: a folder's index would bring all that the folder offers.
  const { usePaymentsDepositsRouter } = await import('@/payments/depositsRouter')
  await usePaymentsDepositsRouter({ router }).pushToDepositsPage()
}
