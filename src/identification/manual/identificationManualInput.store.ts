import {
  confirmManualApplication,
  IdentificationStage,
  ManualIdentStatus,
  saveIdentificationDraftData,
  setInn,
  setManualData,
  type ManualCustomerData,
} from '@/api'
import { ApiConnectionError, ApiError, getApiClient, isRefusal } from '@/api/client'
import { noop } from '@/core/async'
import type { FormExternalErrors } from '@/core/utils/form'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import type { FormValues } from '@/forms/engine/schema'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { useIdentificationStateStore } from '../state/identificationState.store'
import { rememberApplication } from '../state/rememberApplication'
import { IdentificationStepName } from '../steps/enums'
import { useIdentificationStepStore } from '../steps/identificationStep.store'
import { initIdentificationApplication } from '../steps/initIdentificationApplication'
import { getAdditionalFields, ManualInputModalPreset, toFormData, toRequestData, type ManualData } from './manualData'

/** The payment centre looks the person up while the request waits. */
const lookUpTimeout = 60_000

const isFilled = (data: ManualData) => Object.values(data).some(Boolean)

/** Identification by typed passport data, and the INN that the state-services login may leave open. */
export const useIdentificationManualInputStore = defineStore('identification-manual-input', () => {
  const identification = useIdentificationStateStore()
  const steps = useIdentificationStepStore()
  const rememberCustomer = useCustomerMemory()

  const needToFocusOnForm = shallowRef(false)
  const modalPreset = shallowRef(ManualInputModalPreset.NONE)
  const customErrors = shallowRef<FormExternalErrors>({})
  const innValueRejectedByServer = shallowRef<string | null>(null)
  const isPending = shallowRef(false)
  /** What a screen held when it was left, until the server has it: saving may be slow, or fail. In memory only. */
  const unsavedDraft = shallowRef<ManualData | null>(null)
  let lastSubmission = Promise.resolve()
  let isAccepted = false

  const manualCustomerData = computed(() => identification.identificationState?.manualCustomerData ?? null)
  const formDefaults = computed(() => unsavedDraft.value ?? toFormData(manualCustomerData.value))
  const additionalFields = computed(() => getAdditionalFields(manualCustomerData.value))
  const canSelectAnotherIdentificationMethod = computed(() => additionalFields.value.length === 0)

  useSessionEnd(() => {
    resetStepState()
    customErrors.value = {}
    unsavedDraft.value = null
  })

  const reloadState = () => identification.initState({ force: true })

  async function submit(send: () => Promise<void>): Promise<void> {
    if (isPending.value) return
    isPending.value = true
    const sending = send().finally(() => (isPending.value = false))
    lastSubmission = sending.catch(noop)
    await sending
  }

  /** Gives the record that the server holds afterwards. */
  async function sendData({ inn, ...data }: ManualData): Promise<ManualCustomerData | null> {
    if (!inn) {
      const answer = await setManualData(
        getApiClient(),
        (all) => all.mutations.identification.setManualData,
        { options: data },
        { timeout: lookUpTimeout },
      )
      return answer.manualCustomerData
    }
    const options = { ...data, inn }
    const { manualCustomerData: answered } = await confirmManualApplication(
      getApiClient(),
      (all) => all.mutations.identification.confirmManualApplication,
      { options },
    )
    // This answer holds the status alone.
    return (
      answered && { docType: null, ...manualCustomerData.value, ...options, ...answered, innApiAttemptsCounter: null }
    )
  }

  function submitManualData(formData: FormValues): Promise<void> {
    return submit(async () => {
      const isSameCustomer = rememberCustomer()
      const isSameVisit = steps.rememberVisit()
      const hasGoneThrough = rememberApplication()
      customErrors.value = {}
      try {
        const data = toRequestData(formData)
        const record = await sendData(data)
        if (!isSameCustomer()) return
        isAccepted = record?.status === ManualIdentStatus.SUCCESS
        // While more is asked for, the server may not hold all that was typed, such as the INN.
        unsavedDraft.value = isAccepted || !isSameVisit() ? null : toFormData(data)
        if (isAccepted) return await reloadState()
        const state = identification.identificationState
        if (state && record) identification.setIdentificationState({ ...state, manualCustomerData: record })
        if (isSameVisit()) modalPreset.value = ManualInputModalPreset.CONFIRM
      } catch (error) {
        if (!(error instanceof ApiError)) throw error
        if (error.code.equals('NO_CUSTOMER_DATA')) {
          if (isSameVisit()) modalPreset.value = ManualInputModalPreset.ERROR
        } else if (error.code.equals('UNDERAGE_USER')) {
          if (isSameVisit())
            customErrors.value = { birthDate: [{ message: error.message, value: formData['birthDate'] ?? '' }] }
        } else if (!isSameCustomer() || !(await hasGoneThrough())) throw error
      }
    })
  }

  /** Says whether the server has taken the number. */
  async function sendInn(inn: string): Promise<boolean> {
    try {
      // The repeat of a number that has arrived would be refused, and the number called wrong.
      await setInn(getApiClient(), (all) => all.mutations.identification.setInn, { options: { inn } }, { retry: 0 })
      return true
    } catch (error) {
      if (isRefusal(error)) return false
      throw error
    }
  }

  function submitInn(formData: FormValues): Promise<void> {
    return submit(async () => {
      const isSameCustomer = rememberCustomer()
      const isSameVisit = steps.rememberVisit()
      const { inn } = toRequestData(formData)
      try {
        const isTaken = await sendInn(inn)
        if (!isSameCustomer()) return
        isAccepted = isTaken
        if (isTaken) {
          await initIdentificationApplication()
          await reloadState()
        } else if (isSameVisit()) innValueRejectedByServer.value = inn
      } catch (error) {
        if (!(error instanceof ApiConnectionError) || !isSameVisit()) throw error
        await findOutWhatArrived(isSameVisit)
      }
    })
  }

  async function findOutWhatArrived(isSameVisit: () => boolean): Promise<void> {
    steps.goToStep({ stepName: IdentificationStepName.LOADING_STEP })
    try {
      await reloadState()
    } finally {
      // Where nothing has arrived the state is as before, and the page would keep its loader.
      if (isSameVisit()) steps.initStepForCurrentState()
    }
  }

  async function sendDraft(options: ManualData): Promise<void> {
    const isSameCustomer = rememberCustomer()
    await saveIdentificationDraftData(
      getApiClient(),
      (all) => all.mutations.identification.saveIdentificationDraftData,
      { options },
    )
    if (isSameCustomer()) await reloadState()
  }

  /** Takes the fields that a screen draws; all others keep what they held. */
  async function saveDraftData(formData: FormValues): Promise<void> {
    if (!identification.isStateReady) return
    const isSameCustomer = rememberCustomer()
    const options = toRequestData({ ...formDefaults.value, ...formData })
    const draft = (unsavedDraft.value = toFormData(options))
    // A draft must not follow data that turns out to be accepted.
    await lastSubmission
    if (!isSameCustomer()) return

    const { canGamble, identificationState } = identification
    const isSubmitted = isAccepted || identificationState?.identificationStage === IdentificationStage.FORM_IS_SUBMITTED
    const isBlank = !isFilled(options) && !isFilled(toFormData(manualCustomerData.value))
    if (!canGamble && !isSubmitted && !isBlank) await sendDraft(options)
    if (unsavedDraft.value === draft) unsavedDraft.value = null
  }

  function closeModal(): void {
    modalPreset.value = ManualInputModalPreset.NONE
  }

  function onModalConfirm(): void {
    void reloadState()
    closeModal()
    needToFocusOnForm.value = true
  }

  /** For the beginning of a visit to the forms: what the last one has left is still needed while its draft is saved. */
  function resetStepState(): void {
    closeModal()
    needToFocusOnForm.value = false
    innValueRejectedByServer.value = null
    isAccepted = false
  }

  return {
    needToFocusOnForm,
    modalPreset,
    customErrors,
    innValueRejectedByServer,
    isPending,
    formDefaults,
    additionalFields,
    canSelectAnotherIdentificationMethod,
    submitManualData,
    submitInn,
    saveDraftData,
    closeModal,
    onModalConfirm,
    resetStepState,
  }
})
