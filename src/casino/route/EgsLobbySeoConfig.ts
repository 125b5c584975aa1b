import type { AppRouter } from '@/core/app/stores/router'
import { DefaultPageSeoController } from '@/core/app/ui-state/page-meta'
import type { RouteLocationNormalized } from 'vue-router'
import { useEgsLobbyType } from '../api/records'

/** The server keeps the texts for search engines by the type of lobby. */
export default class EgsLobbySeoConfig extends DefaultPageSeoController {
  override async getSeoConfig(
    _router: AppRouter,
    _from: RouteLocationNormalized,
    to: RouteLocationNormalized,
  ): Promise<RouteLocationNormalized> {
    return { ...to, params: { ...to.params, lobbyType: useEgsLobbyType().lobbyType.value } }
  }
}
