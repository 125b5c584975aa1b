import { RequestOrder } from '@/core/async'
import { useIsStanding } from '@/core/utils/dom'
import { shallowReadonly, shallowRef, type Ref } from 'vue'

interface Options<Filter> {
  /** What the controls above the list show. */
  filter: Ref<Filter>
  /** The filter of the list that the store holds, if it holds one. */
  getHeldFilter: () => Filter | null | undefined
  /** Keeps only the answer to its newest call. */
  request: (filter: Filter) => Promise<void>
}

/** A list belongs to the filter above it: when no new list comes, the controls go back to the one on the screen. */
export function useFilteredLoad<Filter>({ filter, getHeldFilter, request }: Options<Filter>) {
  const isStanding = useIsStanding()
  const isLoading = shallowRef(false)
  const order = new RequestOrder()

  async function load(): Promise<void> {
    const isNewest = order.supersede()
    isLoading.value = true
    try {
      await request(filter.value)
    } catch (error) {
      if (isNewest()) throw error
    } finally {
      if (isNewest() && isStanding()) {
        filter.value = getHeldFilter() ?? filter.value
        isLoading.value = false
      }
    }
  }

  function choose(chosen: Filter): Promise<void> {
    filter.value = chosen
    return load()
  }

  return { isLoading: shallowReadonly(isLoading), load, choose }
}
