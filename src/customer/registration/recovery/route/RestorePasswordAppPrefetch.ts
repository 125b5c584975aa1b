import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import type { RouteLocationNormalized } from 'vue-router'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { readAppLink } from '../readAppLink'

export default class RestorePasswordAppPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    try {
      next(readAppLink(String(to.params['applink'])))
    } catch (error) {
      // Without an answer the router stays where it was, or opens the home page at a start.
      logger.error(convertToBaseError(error))
    }
  }
}
