import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'
import { useRulesModule } from '../rules.module'
import { findFirstRule, isInTree, type RuleAddress } from '../rulesTree'

/** Completes an address that stops above the level of a rule. */
export default class RulesPrefetch extends AbstractPrefetch {
  async prefetch(
    router: AppRouter,
    to: RouteLocationNormalized,
    from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const { getters, actions } = useRulesModule()
    if (!getters.hasRulesNavigation) await actions.getRulesNavigation()
    if (!getters.hasRulesNavigation) return next()

    // After a push the entry is still that of the page the customer comes from: Back must find it.
    const manner = router.isPopStateDetected() || !from.name ? { replace: true } : {}
    const address: RuleAddress = to.params
    if (!isInTree(getters.getNavigation, address)) return next({ name: RouteName.ERROR_NOT_FOUND_404, ...manner })

    const params = address.levelThreeId ? undefined : findFirstRule(getters.getNavigation, address)
    next(params && { name: RouteName.RULES, params, query: to.query, hash: to.hash, ...manner })
  }
}
