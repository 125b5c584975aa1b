import { isString } from '@/core/guards'
import { AbstractPageSeoController, type AppRouter } from '@/core/app/stores/router'
import { DefaultPageSeoController } from '@/core/app/ui-state/page-meta'
import type { RouteLocationNormalized } from 'vue-router'
import { loadRouteFile } from '../viewRegistry'

type ControllerClass = new () => AbstractPageSeoController

/** Loads a page's title and texts beside the navigation, which does not wait for them. */
export async function loadPageSeo(router: AppRouter, to: RouteLocationNormalized, from: RouteLocationNormalized) {
  const name = to.meta['seoController']
  const Controller = isString(name) ? ((await loadRouteFile(name)) as ControllerClass) : DefaultPageSeoController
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
