import { storeToRefs } from 'pinia'
import { computed } from 'vue'
import { IdentificationPhase } from './enums'
import { useIdentificationStateStore } from './identificationState.store'

/** May the customer bet and pay? Until the server has said, they are neither identified nor prevented. */
export function useIdentifiedUser() {
  const { canGamble, identificationPhase, isStateReady } = storeToRefs(useIdentificationStateStore())
  return {
    canGamble,
    identificationPhase,
    isIdentifiedUser: computed(() => identificationPhase.value === IdentificationPhase.Complete),
    isGamblePrevented: computed(() => isStateReady.value && !canGamble.value),
  }
}
