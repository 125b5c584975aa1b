import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

/** What the last login answer has to say to the rest of the application. */
export const useAuthResponseStore = defineStore('auth-response', () => {
  const showFortuneWheelWindow = shallowRef(false)

  return {
    showFortuneWheelWindow,
    setFortuneWheelStatus: (value: boolean) => void (showFortuneWheelWindow.value = value),
  }
})
