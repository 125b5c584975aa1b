import { useAppRouter } from '@/core/app/stores/router'
import { onScopeDispose, shallowReadonly, shallowRef } from 'vue'

/** For a page that is busy until the next one is there: without a connection that may not come, and this one goes on. */
export function useNavigationFailure() {
  const hasFailed = shallowRef(false)
  onScopeDispose(useAppRouter().onError(() => (hasFailed.value = true)))
  return shallowReadonly(hasFailed)
}
