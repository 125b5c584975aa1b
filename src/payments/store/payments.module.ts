/*
 * Joins the payments state, getters, mutations and actions into one store module named `payments`,
 * and gives the rest of the application typed access to it.
 */
import { createStoreModule, useStoreModule, type ContextOf } from '@/core/app/stores/modules'
import { PaymentsGetters, PaymentsMutations, PaymentsState } from './paymentsState'
import { PaymentsActions } from './submitActions'

const paymentsModule = createStoreModule(
  { state: PaymentsState, getters: PaymentsGetters, mutations: PaymentsMutations, actions: PaymentsActions },
  'payments',
)

export type PaymentsContext = ContextOf<typeof paymentsModule>

export function usePaymentsModule(): PaymentsContext {
  return useStoreModule(() => paymentsModule)
}
