import { defineStore } from 'pinia'
import { shallowRef, watch } from 'vue'
import { useAuthStore } from './auth.store'

/** What the last login answer has to say to the rest of the application. */
export const useAuthResponseStore = defineStore('auth-response', () => {
  const auth = useAuthStore()
  const showFortuneWheelWindow = shallowRef(false)
  watch(
    () => auth.isLoggedIn,
    () => (showFortuneWheelWindow.value = false),
    { flush: 'sync' },
  )

  return {
    showFortuneWheelWindow,
    setFortuneWheelStatus: (value: boolean) => void (showFortuneWheelWindow.value = value),
  }
})
