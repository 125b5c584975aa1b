import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import type { RouteLocationNormalized } from 'vue-router'
import { findRulesRedirect } from '../findRulesRedirect'
import { useRulesModule } from '../rules.module'

/** Completes an address that stops above the level of a rule. While the tree is not there, the page does that itself. */
export default class RulesPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    next(findRulesRedirect(useRulesModule().getters.getNavigation, to))
  }
}
