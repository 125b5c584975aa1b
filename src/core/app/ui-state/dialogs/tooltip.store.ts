import { Timer } from '@/core/async'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

export interface TooltipMessage {
  notificationText: string
  /** The bubble stands inside the window of the profile. */
  isProfileModalTooltip?: boolean | undefined
  /** In milliseconds. */
  duration?: number | undefined
  [more: string]: unknown
}

const defaultDuration = 1_500

/** One short notice above the screen. A new one takes the place of the last and stays for its own time. */
export const useTooltipStore = defineStore('tooltip', () => {
  const tooltip = shallowRef<TooltipMessage | null>(null)
  let timer = 0

  function showTooltip(message: TooltipMessage) {
    Timer.clearTimeout(timer)
    tooltip.value = message
    timer = Timer.setTimeout(() => (tooltip.value = null), message.duration || defaultDuration)
  }

  return { tooltip, showTooltip }
})
