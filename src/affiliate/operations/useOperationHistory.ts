/*
 * Drives the list of operations and its period filter. The chosen period and the loaded history
 * both live in the affiliate store; `range` reads and writes the first, and a watcher copies the
 * second into `operations`.
 */
import type { AffiliateOperation } from '@/api'
import { useFirstLoad } from '@/core/app/composables'
import { useAppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { computed, onBeforeUnmount, shallowRef, watch } from 'vue'
import { useAffiliateModule } from '../partner/affiliate.module'
import { useFilteredLoad } from '../partner/useFilteredLoad'

export function useOperationHistory() {
  const router = useAppRouter()
  const { state, getters, mutations, actions } = useAffiliateModule()

  const range = computed({
    get: () => getters.selectedOperationsFilter.value,
    // A value that is not among the options is stored as null, which the getter reads as the
    // default period.
    set: (chosen) =>
      mutations.setSelectedOperationsFilter(
        getters.dateRangeFilterOptions.find(({ value }) => value === chosen) ?? null,
      ),
  })
  const { isLoading, load, choose } = useFilteredLoad({
    filter: range,
    getHeldFilter: () => state.operationsHistory?.range,
    request: (period) => actions.getOperationsHistory({ page: 0, range: period }),
  })
  const { failure, retry } = useFirstLoad(load)

  /** Empty until this visit's first request has ended: what an earlier visit has left may be of another period. */
  const operations = shallowRef<readonly AffiliateOperation[]>([])
  // Either source triggers this, but nothing is copied during a request, so the former list stays
  // until it ends.
  watch([isLoading, () => state.operationsHistory], ([isWaiting, history]) => {
    if (!isWaiting) operations.value = history?.operations ?? []
  })

  // The period outlasts only a look at an operation.
  let isResetFilter = true
  onBeforeUnmount(() => {
    if (isResetFilter) mutations.setSelectedOperationsFilter(null)
  })

  function operationClick(operation: AffiliateOperation) {
    // Must be lowered before the route changes, because unmounting reads it.
    isResetFilter = false
    mutations.setSelectedOperation(operation)
    // The path carries a fixed word; the details come from the operation put in the store above.
    return router.push({ name: RouteName.AFFILIATE_HISTORY_OPERATIONS_DETAILS, params: { operationId: 'operation' } })
  }

  return {
    isReady: computed(() => state.operationsHistory !== null),
    /** Why no list has ever come. */
    failure: computed(() => (state.operationsHistory ? undefined : failure.value)),
    retry,
    isDataLoading: isLoading,
    periods: computed(() => getters.dateRangeFilterOptions),
    range,
    operations,
    onFilter: choose,
    operationClick,
  }
}
