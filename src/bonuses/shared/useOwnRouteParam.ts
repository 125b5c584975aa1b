import type { RouteName } from '@/core/routing'
import { computed, type ComputedRef } from 'vue'
import { useRoute } from 'vue-router'

/** A parameter of the page's own route. It keeps its value when the address already names the next page. */
export function useOwnRouteParam(routeName: RouteName, name: string): ComputedRef<string> {
  const route = useRoute()
  return computed((last) => (route.name === routeName ? String(route.params[name] ?? '') : (last ?? '')))
}
