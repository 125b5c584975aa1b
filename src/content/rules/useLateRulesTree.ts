import { useFirstLoad } from '@/core/app/composables/useFirstLoad'
import { useAppRouter, useRouterStore } from '@/core/app/stores/router'
import { useIsStanding } from '@/core/utils/dom'
import { shallowReadonly, shallowRef } from 'vue'
import { useRoute } from 'vue-router'
import { findRulesRedirect } from './findRulesRedirect'
import { useRulesModule } from './rules.module'

/** The page opens at once. Gives whether it still waits for the tree, and for the address that the tree completes. */
export function useLateRulesTree() {
  const { state, getters, actions } = useRulesModule()
  const isWaiting = shallowRef(!state.isNavigationAnswered)
  if (!isWaiting.value) return shallowReadonly(isWaiting)

  const route = useRoute()
  const router = useAppRouter()
  const isStanding = useIsStanding()

  useFirstLoad(async () => {
    try {
      await actions.getRulesNavigation()
      const redirect = findRulesRedirect(getters.getNavigation, route)
      // The replacement would cancel the way to another page that the customer has begun meanwhile.
      const isLeaving = useRouterStore().nextRouteName !== undefined
      if (redirect && isStanding() && !isLeaving) await router.replace(redirect)
    } finally {
      isWaiting.value = false
    }
  })
  return shallowReadonly(isWaiting)
}
