import { shallowRef } from 'vue'
import { RegistrationStage } from '../forms/vocabulary'

/** What the page shows, and the way back from there. */
export function useRegistrationStages() {
  const registrationStage = shallowRef(RegistrationStage.Main)
  const registrationPreviousStages = shallowRef<readonly RegistrationStage[]>([])

  function goToStage({ stage, clearHistory = false }: { stage: RegistrationStage; clearHistory?: boolean }) {
    registrationPreviousStages.value = clearHistory
      ? []
      : [...registrationPreviousStages.value, registrationStage.value]
    registrationStage.value = stage
  }

  function goToPreviousStage() {
    registrationStage.value = registrationPreviousStages.value.at(-1) ?? registrationStage.value
    registrationPreviousStages.value = registrationPreviousStages.value.slice(0, -1)
  }

  return { registrationStage, registrationPreviousStages, goToStage, goToPreviousStage }
}
