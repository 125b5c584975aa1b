import { useAppRouter } from '@/core/app/stores/router'
import { useWhileShown } from '@/core/utils/dom'
import { shallowRef, watch, type Ref } from 'vue'
import type { RouteLocationRaw } from 'vue-router'
import type { ListTransition } from '../filters/useFilterFade'
import type { FilterChange } from './segmentGroup'

interface SegmentPageHooksOptions {
  isNeedRedirectFromTab: Readonly<Ref<boolean>>
  doResetFilterOnDeactivate: Readonly<Ref<boolean>>
  setBackgroundUpdateEnabled: (isEnabled: boolean) => void
  resetSelectedFilter: () => void
  allEventsLocation: RouteLocationRaw
}

/** Changes the filter through the route, leaves a tab that has become empty, and refreshes only while the page is shown. */
export function useSegmentPageHooks(options: SegmentPageHooksOptions) {
  const router = useAppRouter()
  const isInactive = shallowRef(true)
  const listTransition = shallowRef<ListTransition | null>(null)

  const isIdle = () => listTransition.value !== null && !listTransition.value.isActive()

  /** A change during a fade is dropped. */
  function onChangeFilter(change: FilterChange | null): void {
    if (!isIdle()) return
    listTransition.value?.enable()
    void router.replace(change?.to ?? options.allEventsLocation)
  }

  // The wish to leave an empty tab outlasts a fade, and waits for a page that is not drawn yet.
  watch(
    () => !isInactive.value && options.isNeedRedirectFromTab.value && isIdle(),
    (mustLeave) => mustLeave && onChangeFilter(null),
    { flush: 'post' },
  )

  useWhileShown(
    () => {
      isInactive.value = false
      options.setBackgroundUpdateEnabled(true)
    },
    () => {
      isInactive.value = true
      options.setBackgroundUpdateEnabled(false)
      if (options.doResetFilterOnDeactivate.value) options.resetSelectedFilter()
    },
  )

  return {
    setListTransition: (transition: ListTransition | null) => void (listTransition.value = transition),
    onChangeFilter,
  }
}
