import { noop, Timer } from '@/core/async'
import { useWhileShown } from '@/core/utils/dom'
import { useUserStore } from '@/customer/session'
import { computed, onMounted, onUnmounted, shallowRef, watch } from 'vue'
import { useIdentificationStateStore } from '../state/identificationState.store'
import { useIdentificationStepStore } from '../steps/identificationStep.store'
import { isIdentificationStateChanged } from './isIdentificationStateChanged'

const retryInterval = 15_000

/** Loads a fresh state, and keeps the step in line with it for as long as the page is shown. */
export function useIdentificationPage() {
  const identification = useIdentificationStateStore()
  const steps = useIdentificationStepStore()

  const hasAsked = shallowRef(false)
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
  onMounted(async () => {
    // The background refresh never makes a first load.
    retryTimer = Timer.setInterval(() => void identification.initState().catch(noop), retryInterval)
    try {
      await identification.initState({ force: true })
    } finally {
      hasAsked.value = true
    }
  })

  onUnmounted(() => {
    Timer.clearInterval(retryTimer)
    steps.endVisit()
    identification.setIsStatusNotificationVisible(true)
  })

  return { isFirstDataLoaded: computed(() => hasAsked.value && identification.isStateReady) }
}
