import { appEnvironment } from '@/core/env'
import type { RouteLocationRaw, Router } from 'vue-router'

/** The URL of a route location: relative as the router writes it, and absolute with the page's origin in front. */
export function createRouteUrlResolver(router: Pick<Router, 'resolve'>) {
  return (location: RouteLocationRaw) => {
    const relative = router.resolve(location).href
    return { relative, absolute: `${appEnvironment.ENV_ORIGIN ?? ''}${relative}` }
  }
}
