import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { shallowReadonly, shallowRef } from 'vue'

/** Loads the list of one source, and remembers for the inbox how the last load has ended. */
export function useSourceLoad(loadList: (silent: boolean) => Promise<void>) {
  const rememberCustomer = useCustomerMemory()
  /** A failed load counts too: one source must not keep the others out of the inbox. */
  const hasEnded = shallowRef(false)
  const failure = shallowRef<unknown>()
  useSessionEnd(reset)

  function reset() {
    hasEnded.value = false
    failure.value = undefined
  }

  /** Silent where the inbox is open, which tells of a failure in its own place. */
  async function load(silent = true): Promise<void> {
    // A retry is a first load again, so that the customer sees it run.
    if (failure.value !== undefined) reset()
    const isSameCustomer = rememberCustomer()
    const end = (outcome?: unknown) => {
      if (!isSameCustomer()) return
      hasEnded.value = true
      failure.value = outcome
    }
    try {
      await loadList(silent)
      end()
    } catch (error) {
      end(error)
      throw error
    }
  }

  return { load, hasEnded: shallowReadonly(hasEnded), failure: shallowReadonly(failure) }
}
