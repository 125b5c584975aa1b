import { noop } from '@/core/async'
import { useWhileShown } from '@/core/utils/dom'
import { shallowReadonly, shallowRef, watch } from 'vue'
import { useVisit } from './useVisit'

/**
 * Loads a page's data whenever the page, or another record on it, is shown. A failure ends the loader and is kept for
 * `PageLoadFailure`; it also escapes, so that the application's handler tells of it.
 */
export function usePageLoad(load: (isSameVisit: () => boolean) => Promise<void>, getRecordId?: () => unknown) {
  const rememberVisit = useVisit(getRecordId)
  const isLoading = shallowRef(true)
  const failure = shallowRef<unknown>()

  async function reload(): Promise<void> {
    const isSameVisit = rememberVisit()
    isLoading.value = true
    failure.value = undefined
    try {
      await load(isSameVisit)
    } catch (error) {
      if (isSameVisit()) failure.value = error
      throw error
    } finally {
      if (isSameVisit()) isLoading.value = false
    }
  }

  useWhileShown(() => void reload(), noop)
  if (getRecordId) watch(getRecordId, reload)

  return { isLoading: shallowReadonly(isLoading), failure: shallowReadonly(failure), reload }
}
