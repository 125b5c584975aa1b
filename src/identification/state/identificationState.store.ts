/*
 * Holds the customer's identification state and derives from it the phase, the dialog, the
 * notification and the right to gamble. `useStateLoading` owns the record and its loads, and this
 * store adds a timer that calls `refresh` at a pace set by login and progress. Requests that
 * change the record on the server do not edit the local copy, so a forced load has to follow them.
 * The end of a session resets the flags and the pace kept here.
 */
import { finishApplication, IdentificationStatus, resetIdentificationRequest } from '@/api'
import { getApiClient } from '@/api/client'
import { useSyncState } from '@/core/app/stores/modules'
import { useAuthStore } from '@/core/app/stores/session'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { IdentificationStatusModalPreset, type IdentificationLoadPageParameter } from './enums'
import { getIdentificationPhase, modalPresetOfPhase } from './phase'
import { useStateLoading } from './useStateLoading'

const { CAN_GAMBLE, COMPLETE, DOCUMENTS_REQUESTED, REJECTED_BY_SUPPORT, REJECTED_BY_TSUPIS, WAITING_CALL } =
  IdentificationStatus
/**
 * Milliseconds: once a minute for a customer who is logged out or complete, every 15 seconds for
 * the others.
 */
const restingInterval = 60_000
const defaultInterval = 15_000

/** The customer's standing with the payment centre, which decides whether they may pay and bet. */
export const useIdentificationStateStore = defineStore('identification-state', () => {
  const auth = useAuthStore()
  const rememberCustomer = useCustomerMemory()
  // `refresh` is kept for the timer, while the rest is spread into the store's result.
  const { refresh, ...loading } = useStateLoading()
  const { identificationState, initState } = loading

  const identificationStatusModalPreset = shallowRef(IdentificationStatusModalPreset.NONE)
  /** For the next opening of the identification page, which reads and clears them. */
  const loadIdentificationPageParameters = shallowRef<readonly IdentificationLoadPageParameter[]>([])
  const isStatusNotificationVisible = shallowRef(true)
  // Null stands for the default pace. The value counts only while the customer is identifying:
  // with 3000 set here, a complete customer is still refreshed every 60 seconds.
  const customUpdateInterval = shallowRef<number | null>(null)
  // Limits the failure goal to one push per session. It is a plain variable because nothing
  // reactive depends on it.
  let isFailureReported = false

  const status = computed(() => identificationState.value?.identificationStatus)
  const canGamble = computed(() => identificationState.value?.canGamble === true)
  const identificationPhase = computed(() => getIdentificationPhase(identificationState.value))
  const isIdentificationComplete = computed(() => status.value === COMPLETE)
  const isIdentificationRejected = computed(
    () => status.value === REJECTED_BY_TSUPIS || status.value === REJECTED_BY_SUPPORT,
  )
  const isNotificationAvailable = computed(() => auth.isLoggedIn && isStatusNotificationVisible.value)
  // Also true while no state is loaded, as an undefined status differs from COMPLETE. The status
  // decides and not `canGamble`, so an approved customer in CAN_GAMBLE keeps the quick pace until
  // the identification is finished.
  const isIdentifying = computed(() => auth.isLoggedIn && !isIdentificationComplete.value)

  const { pauseSyncState, resumeSyncState } = useSyncState(
    refresh,
    computed(() => (isIdentifying.value ? (customUpdateInterval.value ?? defaultInterval) : restingInterval)),
  )

  useSessionEnd(() => {
    identificationStatusModalPreset.value = IdentificationStatusModalPreset.NONE
    loadIdentificationPageParameters.value = []
    isStatusNotificationVisible.value = true
    isFailureReported = false
    // Restarts the timer too, so refreshing that was switched off during the old session is on
    // again for the next.
    setCustomUpdateInterval(null)
  })

  /** The next refresh comes one whole interval later, also where refreshing was switched off. */
  function setCustomUpdateInterval(ms: number | null): void {
    customUpdateInterval.value = ms
    pauseSyncState()
    resumeSyncState()
  }

  function setBackgroundUpdateEnabled(isEnabled: boolean): void {
    if (isEnabled) resumeSyncState()
    else pauseSyncState()
  }

  function setIdentificationStatusModalPreset(preset: IdentificationStatusModalPreset): void {
    identificationStatusModalPreset.value = preset
  }

  // Uses the phase as it stands and starts no load, so the caller must see to a current state
  // first.
  async function showIdentificationStatusModal(): Promise<void> {
    setIdentificationStatusModalPreset(modalPresetOfPhase[identificationPhase.value])
  }

  function setIdentificationLoadPageParameters(parameters: readonly IdentificationLoadPageParameter[]): void {
    loadIdentificationPageParameters.value = parameters
  }

  function setIsStatusNotificationVisible(isVisible: boolean): void {
    isStatusNotificationVisible.value = isVisible
  }

  function setNotificationAvailable({ forceShowOneTime }: { forceShowOneTime: boolean }): void {
    // While the customer is identifying, the result is true either way; the option matters once
    // they are complete. `isNotificationAvailable` still requires a login.
    setIsStatusNotificationVisible(forceShowOneTime || isIdentifying.value)
  }

  function showIdentificationNotification(options: { forceShowOneTime: boolean }): void {
    const hasFailed =
      isIdentificationRejected.value || status.value === DOCUMENTS_REQUESTED || status.value === WAITING_CALL
    // The flag ignores which failure was reported: a change from WAITING_CALL to
    // REJECTED_BY_SUPPORT within one session pushes no second goal.
    if (hasFailed && !isFailureReported) {
      isFailureReported = true
      useAnalytics().push(MetrikaGoal.Z_IDENT_FAIL, { identificationPassing: { fail: status.value } })
    }
    setNotificationAvailable(options)
  }

  /** The caller reloads the record. */
  async function resetIdentification(): Promise<void> {
    await resetIdentificationRequest(getApiClient(), (data) => data.mutations.identification.reset)
  }

  /** An approved identification is complete only when the client has said that the customer knows of it. */
  async function finishCustomerIdentification(): Promise<void> {
    // A COMPLETE status stops here too, so a repeated call after the reload sends nothing.
    if (status.value !== CAN_GAMBLE) return
    const isSameCustomer = rememberCustomer()
    await finishApplication(getApiClient(), (data) => data.mutations.identification.finishApplication)
    // Past this point the goal and the reload would be attributed to whoever is logged in now.
    if (!isSameCustomer()) return
    useAnalytics().push(MetrikaGoal.Z_IDENT_SUCCESS, { identificationPassing: { success: 1 } })
    await initState({ force: true })
  }

  return {
    ...loading,
    canGamble,
    identificationPhase,
    isIdentificationComplete,
    isIdentificationRejected,
    identificationStatusModalPreset,
    loadIdentificationPageParameters,
    isStatusNotificationVisible,
    isNotificationAvailable,
    setCustomUpdateInterval,
    setBackgroundUpdateEnabled,
    setIdentificationStatusModalPreset,
    showIdentificationStatusModal,
    setIdentificationLoadPageParameters,
    setIsStatusNotificationVisible,
    setNotificationAvailable,
    showIdentificationNotification,
    resetIdentification,
    finishCustomerIdentification,
  }
})
