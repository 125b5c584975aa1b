import { defineStore } from 'pinia'
import { shallowRef } from 'vue'

export const useDiagnosticsStore = defineStore('diagnostics', () => {
  /** Milliseconds from the start of the page to the first screen. */
  const launchTime = shallowRef<number>()

  function measureAppLaunch() {
    const [start] = performance.getEntriesByName('APP_LAUNCH-start')
    if (start) launchTime.value ??= performance.now() - start.startTime
  }
  return { launchTime, measureAppLaunch }
})
