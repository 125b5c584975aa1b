/*
 * Lets a navigation through only while the support module's getter says that the callback is
 * offered, and otherwise redirects it to the 403 page. The getter is read at the moment of the
 * call.
 */
import { Inject } from '@/core/app/stores/modules'
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import type { RouteLocationNormalized } from 'vue-router'
import { getSupportModule, type SupportContext } from '../support.module'

export default class CallbackPrefetch extends AbstractPrefetch {
  @Inject(getSupportModule) readonly supportModule!: SupportContext

  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    if (this.supportModule.getters.callbackEnabled) next()
    else next({ name: RouteName.ERROR_FORBIDDEN_403 })
  }
}
