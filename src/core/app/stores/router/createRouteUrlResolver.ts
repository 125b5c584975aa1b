import { appEnvironment } from '@/core/env'
import type { RouteLocationRaw, Router } from 'vue-router'

/** Turns a route location into its address, as the router writes it and with the page's origin in front. */
export function createRouteUrlResolver(router: Pick<Router, 'resolve'>) {
  return (location: RouteLocationRaw) => {
    const relative = router.resolve(location).href
    return { relative, absolute: `${appEnvironment.ENV_ORIGIN ?? ''}${relative}` }
  }
}
