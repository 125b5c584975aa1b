/*
 * Moves the identification on to the step that belongs to the method the customer has picked.
 * Every method but ESIA leaves the method selection as the step to go back to.
 */
import { IdentificationMethod } from '@/api'
import { IdentificationStepName } from '../steps/enums'
import { useIdentificationStepStore } from '../steps/identificationStep.store'
import { getStepForIdentificationMethod } from '../steps/resolveStep'

export function useSelectIdentificationMethod() {
  const steps = useIdentificationStepStore()

  function selectIdentificationMethod(method: IdentificationMethod): void {
    steps.resetPreviousSteps()
    steps.goToStep({
      stepName: getStepForIdentificationMethod(method),
      previousStep: method === IdentificationMethod.ESIA ? undefined : IdentificationStepName.SELECT_METHOD,
    })
  }

  return { selectIdentificationMethod }
}
