import { useVisit } from '@/customer/session'
import { onBeforeMount, shallowReadonly, shallowRef } from 'vue'

/**
 * For records that are saved as a whole. What the store holds when the page opens may be old or incomplete, so a change
 * waits for this opening's load. `isReady` repeats a load that has failed, and is false when the page was left meanwhile.
 */
export function useLoadBeforeSaving(load: (silent: boolean) => Promise<void>) {
  const rememberVisit = useVisit()
  const failure = shallowRef<unknown>()
  let loading: Promise<void> | undefined

  function reload(silent = false): Promise<void> {
    failure.value = undefined
    loading = load(silent).catch((error: unknown) => {
      loading = undefined
      failure.value = error
      throw error
    })
    return loading
  }

  async function isReady(): Promise<boolean> {
    const isSameVisit = rememberVisit()
    await (loading ?? reload())
    return isSameVisit()
  }

  onBeforeMount(reload)

  return { isReady, failure: shallowReadonly(failure), reload }
}
