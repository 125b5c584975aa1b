import { defineStore } from 'pinia'
import { ref, watch } from 'vue'
import { defaultInterval, intervalOfModule } from './intervals'
import { getRootStore } from './rootStore'

/** How often stores refresh themselves, as the site configuration says. */
export const useModuleTimersStore = defineStore('module-timers', () => {
  /** For all without an interval of their own. */
  const defaultTimeout = ref<number | null | undefined>(defaultInterval)
  const moduleTimeouts = ref<Record<string, number | null>>({})

  function setDefaultTimeout(milliseconds: number | null | undefined): void {
    defaultTimeout.value = milliseconds
  }
  function setModuleTimeouts(timeouts: Record<string, number | null>): void {
    moduleTimeouts.value = timeouts
  }

  // Set-up stores watch their interval themselves; modules are told.
  watch(
    [defaultTimeout, moduleTimeouts],
    ([defaultTimeout, moduleTimeouts]) => {
      const root = getRootStore()
      for (const [name, state] of Object.entries(root.state)) {
        if (!root.hasModule(name)) continue
        const { $interval } = state as { $interval?: number }
        const interval = intervalOfModule({ defaultTimeout, moduleTimeouts }, name)
        if ($interval !== undefined && $interval !== interval) root.dispatch(`${name}/$updateInterval`, interval)
      }
    },
    { deep: true },
  )

  return { defaultTimeout, moduleTimeouts, setDefaultTimeout, setModuleTimeouts }
})
