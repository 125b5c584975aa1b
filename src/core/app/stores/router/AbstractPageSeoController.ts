import type { RouteLocationNormalized } from 'vue-router'
import type { AppRouter } from './AppRouter'

/** Gives a page its title, description and texts for search engines. */
export abstract class AbstractPageSeoController<Config = unknown> {
  abstract getSeoConfig(router: AppRouter, from: RouteLocationNormalized, to: RouteLocationNormalized): Promise<Config>
  abstract loadSeoMetaDataFor(config: Config): void | Promise<void>
}
