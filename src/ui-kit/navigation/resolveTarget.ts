import type { RouteLocationRaw, RouteLocationResolved, Router } from 'vue-router'
import { logger } from '@/core/logging'

/**
 * Where a link leads; nothing when no page fits. Menus come from the server and may name pages that this version
 * lacks, and the rest of such a menu must still work.
 */
export function resolveTarget(
  router: Pick<Router, 'resolve'>,
  to: RouteLocationRaw,
): RouteLocationResolved | undefined {
  try {
    return router.resolve(to)
  } catch (error) {
    logger.warn('A link leads to no page of the application.', undefined, error)
    return undefined
  }
}
