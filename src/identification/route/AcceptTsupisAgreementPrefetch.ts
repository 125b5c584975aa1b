import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import { useAcceptTsupisTermsModule } from '@/customer/registration'
import type { RouteLocationNormalized } from 'vue-router'

/** The page opens at once, and shows its loader or the text of an earlier visit. */
export default class AcceptTsupisAgreementPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    void useAcceptTsupisTermsModule().actions.initialRequests({ type: to.meta['type'] })
    next()
  }
}
