import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { noop } from '@/core/async'
import type { RouteLocationNormalized } from 'vue-router'
import { findRulesRedirect } from '../findRulesRedirect'
import { useRulesModule } from '../rules.module'

/** Completes an address that stops above the level of a rule. */
export default class RulesPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const { getters, actions } = useRulesModule()
    if (!getters.hasRulesNavigation) {
      if (from.name) await actions.getRulesNavigation()
      // When the first navigation fails, the application does not start. The page opens, and asks again itself.
      else await actions.getRulesNavigation(true).catch(noop)
    }
    next(findRulesRedirect(getters.getNavigation, to))
  }
}
