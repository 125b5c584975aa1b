/*
 * Narrows the identification store to two reactive flags and four actions, so that callers depend
 * on this selection alone.
 */
import { storeToRefs } from 'pinia'
import { useIdentificationStateStore } from './identificationState.store'

/** What other subjects may ask of the identification. */
export function useIdentificationState() {
  const store = useIdentificationStateStore()
  // Destructured straight from the store, the flags would be plain values frozen at this moment;
  // storeToRefs keeps them reactive.
  const { isStateReady, isStateAnswered } = storeToRefs(store)
  return {
    isStateReady,
    isStateAnswered,
    waitForGettingIdentificationState: store.waitForGettingIdentificationState,
    showIdentificationStatusModal: store.showIdentificationStatusModal,
    finishCustomerIdentification: store.finishCustomerIdentification,
    setIdentificationLoadPageParameters: store.setIdentificationLoadPageParameters,
  }
}
