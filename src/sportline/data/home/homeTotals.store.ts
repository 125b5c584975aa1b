import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

/** The counters of the side menu. They stand apart from the home module, which would bring the line to every page. */
export const useHomeTotalsStore = defineStore('sportline-home-totals', () => {
  const totalLiveCount = shallowRef(0)
  const totalPrematchCount = shallowRef(0)

  function setTotals({ live, prematch }: { live: number; prematch: number }): void {
    totalLiveCount.value = live
    totalPrematchCount.value = prematch
  }

  return { totalLiveCount, totalPrematchCount, setTotals }
})
