import { useVisit } from '@/customer/session'
import { onBeforeMount, shallowReadonly, shallowRef } from 'vue'

/**
 * For records that are saved as a whole. What the store holds when the page opens may be old or incomplete, so a change
 * waits for this opening's load. `isReady` repeats a load that has failed, and is false when the page was left meanwhile.
 */
export function useLoadBeforeSaving(load: (silent: boolean) => Promise<void>) {
  const rememberVisit = useVisit()
  const hasFailed = shallowRef(false)
  let loading: Promise<void> | undefined

  function reload(silent = false): Promise<void> {
    hasFailed.value = false
    loading = load(silent).catch((error: unknown) => {
      loading = undefined
      hasFailed.value = true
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

  return { isReady, hasFailed: shallowReadonly(hasFailed), reload }
}
