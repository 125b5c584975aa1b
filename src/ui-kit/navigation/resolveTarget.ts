import type { RouteLocationRaw, RouteLocationResolved, Router } from 'vue-router'
import { toError } from '@/core/errors'
import { logger } from '@/core/logging'

/** Menus are drawn again and again; the server needs to hear of each fault once. */
const reported = new Set<string>()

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
    const { message } = toError(error)
    if (!reported.has(message)) logger.warn('A link leads to no page of the application.', undefined, error)
    reported.add(message)
    return undefined
  }
}
