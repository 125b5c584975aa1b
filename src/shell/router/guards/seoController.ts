import { loadChunkWithRetry } from '@/core/app/stores/root'
import { AbstractPageSeoController, type AppRouter } from '@/core/app/stores/router'
import { DefaultPageSeoController } from '@/core/app/ui-state/page-meta'
import type { RouteLocationNormalized } from 'vue-router'
import { findRouteFile } from '../viewRegistry'

type ControllerClass = new () => AbstractPageSeoController

/** Loads a page's title and texts beside the navigation, which does not wait for them. */
export async function loadPageSeo(router: AppRouter, to: RouteLocationNormalized, from: RouteLocationNormalized) {
  const load = findRouteFile(String(to.meta['seoController']))
  const Controller = load ? ((await loadChunkWithRetry(load)) as ControllerClass) : DefaultPageSeoController
  const controller = new Controller()
  if (!(controller instanceof AbstractPageSeoController)) {
    throw new Error('Imported seo controller is not of AbstractPageSeoController class')
  }
  try {
    await controller.loadSeoMetaDataFor(await controller.getSeoConfig(router, from, to))
  } catch (error) {
    // A controller that rejects without a reason has nothing to say of this page, which is no failure.
    if (error !== undefined) throw error
  }
}
