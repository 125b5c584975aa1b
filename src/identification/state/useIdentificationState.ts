import { storeToRefs } from 'pinia'
import { useIdentificationStateStore } from './identificationState.store'

/** What other subjects may ask of the identification. */
export function useIdentificationState() {
  const store = useIdentificationStateStore()
  return {
    isStateReady: storeToRefs(store).isStateReady,
    waitForGettingIdentificationState: store.waitForGettingIdentificationState,
    showIdentificationStatusModal: store.showIdentificationStatusModal,
    finishCustomerIdentification: store.finishCustomerIdentification,
    setIdentificationLoadPageParameters: store.setIdentificationLoadPageParameters,
  }
}
