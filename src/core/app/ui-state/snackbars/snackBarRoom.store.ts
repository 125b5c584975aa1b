import { defineStore } from 'pinia'
import { computed, shallowReactive } from 'vue'

/** How much room the snack bars take above the tab bar, so that whatever else floats there stays clear of them. */
export const useSnackBarRoomStore = defineStore('snack-bar-room', () => {
  /** They lie over one another, so the highest counts. */
  const heights = shallowReactive(new Map<string, number>())

  return {
    height: computed(() => Math.max(0, ...heights.values())),
    setBar: (id: string, height: number) => void heights.set(id, height),
    removeBar: (id: string) => void heights.delete(id),
  }
})
