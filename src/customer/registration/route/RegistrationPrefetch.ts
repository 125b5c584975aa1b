import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { noop } from '@/core/async'
import type { RouteLocationNormalized } from 'vue-router'
import { useRegistrationModule } from '../registration.module'

export default class RegistrationPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    // The page asks for them too, and is the one to tell of a failure.
    useRegistrationModule().actions.fetchForms().catch(noop)
    next()
  }
}
