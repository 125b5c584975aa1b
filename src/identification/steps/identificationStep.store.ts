import type { IdentState } from '@/api'
import { Timer } from '@/core/async'
import { useCustomerDataStore, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { useIdentificationEsia } from '../esia/identificationEsia.store'
import { IdentificationLoadPageParameter } from '../state/enums'
import { useIdentificationStateStore } from '../state/identificationState.store'
import { IdentificationErrorModalPreset, IdentificationStepName as Step } from './enums'
import { EsiaWaitingStatusError } from './errors'
import { getDefaultIdentificationStep, resolveIdentificationStep } from './resolveStep'

/** The steps that wait for the server; under all others the state is refreshed at its default pace. */
const stepUpdateIntervals: Partial<Record<Step, number>> = {
  [Step.CHECK_NUMBER]: 3000,
  [Step.CHECK_NUMBER_IN_PROGRESS]: 3000,
  [Step.BIND_USER_PHONE]: 3000,
  [Step.ESIA_LOGIN]: 3000,
  [Step.STATUS_NEW]: 5000,
  [Step.STATUS_SUSPENDED]: 5000,
}
const esiaRecheckDelay = 5000

const phoneForms = new Set([Step.CONFIRM_NUMBER, Step.CHANGE_PHONE_NUMBER, Step.WRONG_NUMBER])
const dataForms = new Set([Step.MANUAL_INPUT, Step.PASSPORT_PHOTO])

/** Which step the identification page shows, and where its back arrow leads. */
export const useIdentificationStepStore = defineStore('identification-step', () => {
  const identification = useIdentificationStateStore()

  const currentStep = shallowRef(Step.LOADING_STEP)
  const previousSteps = shallowRef<readonly Step[]>([])
  const regulatorErrorModalPreset = shallowRef(IdentificationErrorModalPreset.NONE)
  let isEsiaErrorAnswered = false
  let recheckTimer = 0
  let visit = 0

  const isPreviousStepAvailable = computed(
    () => previousSteps.value.length > 0 && !identification.isIdentificationRejected,
  )

  useSessionEnd(endVisit)
  watch(
    () => JSON.stringify(identification.identificationState?.esiaLoginData),
    () => (isEsiaErrorAnswered = false),
    { flush: 'sync' },
  )

  function useCustomUpdateIntervalForStep(stepName: Step | null): void {
    identification.setCustomUpdateInterval(stepName && (stepUpdateIntervals[stepName] ?? null))
  }

  function goToStep({ stepName, previousStep }: { stepName: Step; previousStep?: Step | undefined }): void {
    if (stepName === currentStep.value) return
    currentStep.value = stepName
    useCustomUpdateIntervalForStep(stepName)
    if (previousStep) previousSteps.value = [...previousSteps.value, previousStep]
  }

  function goToPreviousStep(): void {
    const previous = isPreviousStepAvailable.value ? previousSteps.value.at(-1) : undefined
    if (previous) removePreviousStep()
    goToStep({ stepName: previous ?? Step.SELECT_METHOD })
  }

  function removePreviousStep(): void {
    previousSteps.value = previousSteps.value.slice(0, -1)
  }

  function resetPreviousSteps(): void {
    previousSteps.value = []
  }

  function setRegulatorErrorModalPreset(preset: IdentificationErrorModalPreset): void {
    regulatorErrorModalPreset.value = preset
  }

  /** The error stays in the server's record, where it would hide every later step. */
  function markEsiaErrorAnswered(): void {
    isEsiaErrorAnswered = true
  }

  /** A step that only begins a flow must not throw out a customer who is in the middle of it. */
  function wouldInterrupt(step: Step, state: IdentState): boolean {
    const shown = currentStep.value
    if (step === Step.CHECK_NUMBER) return phoneForms.has(shown)
    if (step !== getDefaultIdentificationStep(state)) return false
    return dataForms.has(shown) || (shown === Step.ESIA_LOGIN && useIdentificationEsia().isExternalLoginInProcess)
  }

  /** Throws, and changes nothing, when the state fits no rule. */
  function initStepForCurrentState(): void {
    const state = identification.identificationState
    if (!state || !identification.isStateReady) return
    const skipInfo = identification.loadIdentificationPageParameters.includes(IdentificationLoadPageParameter.SkipInfo)
    identification.setIdentificationLoadPageParameters([])

    try {
      const { isHideSimpleIdent } = useCustomerDataStore()
      const result = resolveIdentificationStep(state, { isHideSimpleIdent, skipInfo, isEsiaErrorAnswered })
      if (result === IdentificationErrorModalPreset.ESIA_LOGIN_ERROR) setRegulatorErrorModalPreset(result)
      else if (result !== currentStep.value && !wouldInterrupt(result, state)) {
        // The server has moved on: the back arrow must not lead from a submitted application to the methods.
        resetPreviousSteps()
        goToStep({ stepName: result })
      }
    } catch (error) {
      if (!(error instanceof EsiaWaitingStatusError)) throw error
      Timer.clearTimeout(recheckTimer)
      recheckTimer = Timer.setTimeout(() => void identification.initState({ force: true }), esiaRecheckDelay)
    }
  }

  /** For answers that come late: what this gives is false once the page has been closed or the session has ended. */
  function rememberVisit(): () => boolean {
    const remembered = visit
    return () => remembered === visit
  }

  function endVisit(): void {
    visit += 1
    isEsiaErrorAnswered = false
    Timer.clearTimeout(recheckTimer)
    currentStep.value = Step.LOADING_STEP
    resetPreviousSteps()
    useCustomUpdateIntervalForStep(null)
  }

  return {
    currentStep,
    isPreviousStepAvailable,
    regulatorErrorModalPreset,
    goToStep,
    goToPreviousStep,
    removePreviousStep,
    resetPreviousSteps,
    initStepForCurrentState,
    useCustomUpdateIntervalForStep,
    setRegulatorErrorModalPreset,
    markEsiaErrorAnswered,
    rememberVisit,
    endVisit,
  }
})
