import { useCustomerDataStore } from '@/customer/session'
import { storeToRefs } from 'pinia'
import { computed } from 'vue'
import { IdentificationPhase } from './enums'
import { useIdentificationStateStore } from './identificationState.store'

/** May the customer bet and pay? Until the server has said, they are neither identified nor prevented. */
export function useIdentifiedUser() {
  const { canGamble, identificationPhase, isStateReady } = storeToRefs(useIdentificationStateStore())
  const customer = useCustomerDataStore()
  return {
    canGamble,
    identificationPhase,
    isIdentifiedUser: computed(() => identificationPhase.value === IdentificationPhase.Complete),
    /** For pages that do not wait for the record: until it comes, the customer's data say the same, if less freshly. */
    mayGamble: computed(() =>
      isStateReady.value ? canGamble.value : customer.customerData?.ident?.canGamble === true,
    ),
    isGamblePrevented: computed(() => isStateReady.value && !canGamble.value),
  }
}
