import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { shallowReadonly, shallowRef } from 'vue'

/** Loads the list of one source, and remembers for the inbox how the last load has ended. */
export function useSourceLoad(loadList: () => Promise<void>) {
  const rememberCustomer = useCustomerMemory()
  /** A failed load counts too: one source must not keep the others out of the inbox. */
  const hasEnded = shallowRef(false)
  const failure = shallowRef<unknown>()
  useSessionEnd(reset)

  function reset() {
    hasEnded.value = false
    failure.value = undefined
  }

  async function load(): Promise<void> {
    // A retry is a first load again, so that the customer sees it run.
    if (failure.value !== undefined) reset()
    const isSameCustomer = rememberCustomer()
    const end = (outcome?: unknown) => {
      if (!isSameCustomer()) return
      hasEnded.value = true
      failure.value = outcome
    }
    try {
      await loadList()
      end()
    } catch (error) {
      end(error)
      throw error
    }
  }

  return { load, hasEnded: shallowReadonly(hasEnded), failure: shallowReadonly(failure) }
}
