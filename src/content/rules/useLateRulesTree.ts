import { useFirstLoad } from '@/core/app/composables/useFirstLoad'
import { useAppRouter } from '@/core/app/stores/router'
import { useIsStanding } from '@/core/utils/dom'
import { useRoute } from 'vue-router'
import { findRulesRedirect } from './findRulesRedirect'
import { useRulesModule } from './rules.module'

/** After a cold start on which the tree did not come, the page does what its prefetch step could not. */
export function useLateRulesTree(): void {
  const { state, getters, actions } = useRulesModule()
  if (state.isNavigationAnswered) return

  const route = useRoute()
  const router = useAppRouter()
  const isStanding = useIsStanding()

  useFirstLoad(async (silent) => {
    await actions.getRulesNavigation(silent)
    const redirect = findRulesRedirect(getters.getNavigation, route)
    if (redirect && isStanding()) await router.replace(redirect)
  })
}
