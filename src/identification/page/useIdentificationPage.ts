import { noop, Timer } from '@/core/async'
import { useWhileShown } from '@/core/utils/dom'
import { useUserStore } from '@/customer/session'
import { computed, onMounted, onUnmounted, watch } from 'vue'
import { useIdentificationStateStore } from '../state/identificationState.store'
import { useIdentificationStepStore } from '../steps/identificationStep.store'
import { isIdentificationStateChanged } from './isIdentificationStateChanged'
import { useOpening } from './useOpening'

const retryInterval = 15_000

/** Loads a fresh state, and keeps the step in line with it for as long as the page is shown. */
export function useIdentificationPage() {
  const identification = useIdentificationStateStore()
  const steps = useIdentificationStepStore()

  const { isLoading, open } = useOpening(() => identification.initState({ force: true }))
  let stopWatching = noop
  let retryTimer = 0

  useWhileShown(
    () => {
      stopWatching = watch(
        () => identification.identificationState,
        (now, before) => {
          if (isIdentificationStateChanged(now, before)) steps.initStepForCurrentState()
        },
        { immediate: true },
      )
    },
    () => stopWatching(),
  )

  // The steps do without a fresh phone number, so they do not wait for it.
  onMounted(() => useUserStore().updateCustomerPhone({ silent: false }))
  onMounted(() => {
    // The background refresh never makes a first load.
    retryTimer = Timer.setInterval(() => void identification.initState().catch(noop), retryInterval)
  })

  onUnmounted(() => {
    Timer.clearInterval(retryTimer)
    steps.endVisit()
    identification.setIsStatusNotificationVisible(true)
  })

  return { isLoading, open, isFirstDataLoaded: computed(() => !isLoading.value && identification.isStateReady) }
}
