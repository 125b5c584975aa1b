import { useCmsStore } from '@/content'
import { noop } from '@/core/async'
import { AbstractPrefetch, type AppRouter, type PrefetchNext } from '@/core/app/stores/router'
import type { RouteLocationNormalized } from 'vue-router'

/** The page opens with its text, or without when there is none to be had. */
export default class StartScreenBonusPrefetch extends AbstractPrefetch {
  async prefetch(
    _router: AppRouter,
    _to: RouteLocationNormalized,
    _from: RouteLocationNormalized,
    next: PrefetchNext,
  ): Promise<void> {
    const key = 'DUV2_CORDOVA_START_SETUP_BONUS_DESCRIPTION'
    await useCmsStore().fetchCmsContentTranslation({ key, silent: true }).catch(noop)
    next()
  }
}
