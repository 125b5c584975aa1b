import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized, RouteLocationRaw } from 'vue-router'
import { findFirstRule, isInTree, type RuleAddress, type RuleCategory } from './rulesTree'

/** Where an address of the rules leads instead: to the first rule below it, or to the not-found page. */
export function findRulesRedirect(
  tree: readonly RuleCategory[],
  route: Pick<RouteLocationNormalized, 'params' | 'query' | 'hash'>,
): RouteLocationRaw | undefined {
  if (tree.length === 0) return undefined
  const address: RuleAddress = route.params
  if (!isInTree(tree, address)) return { name: RouteName.ERROR_NOT_FOUND_404 }

  const params = address.levelThreeId ? undefined : findFirstRule(tree, address)
  return params && { name: RouteName.RULES, params, query: route.query, hash: route.hash }
}
