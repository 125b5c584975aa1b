import { getRoutingConfigs } from '@/api'
import { getApiClient } from '@/api/client'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import type { RouteLocationNormalizedLoaded } from 'vue-router'
import { readSeoConfigs, type RouteSeoConfig } from './seoConfigs'

const historyState = () => (window.history.state ?? {}) as { position?: number; toRoute?: string; back?: string | null }

/** Steps back in the browser's history, as a number not above 0. */
const stepsBack = (from: number, to: number) => (from > to ? to - from : 0)

export const useRouterStore = defineStore('router', () => {
  const currentRoute = shallowRef<RouteLocationNormalizedLoaded | null>(null)
  const seoConfigs = shallowRef<ReadonlyMap<string, RouteSeoConfig>>(new Map())
  const isBackButtonInTopBar = shallowRef(false)
  const realCurrentRouteName = shallowRef('')
  const previousRouteName = shallowRef<string>()
  const previousRouteUrl = shallowRef<string>()
  const nextRouteName = shallowRef<string>()
  /** Pages opened over a desktop layout; the phone layout never sets one. */
  const desktopModal = shallowRef<{ isProfile: boolean } | null>(null)
  const isPopStateDetected = shallowRef(false)
  /** In the history; the router counts back to them, and none of them is drawn. */
  const positions = { current: 0, lastNoModal: -1, anonymous: 0, authorized: 0 }

  const currentRouteName = computed(() => currentRoute.value?.name)
  const isCurrentRouteHasTopBar = computed(() => Boolean(currentRoute.value?.meta['hasTopBar']))
  const isProfileLayout = computed(() => desktopModal.value?.isProfile ?? false)
  const isGamingHome = computed(() => useSiteConfigStore().homePageType !== 'SPORTS')

  window.addEventListener('popstate', () => {
    isPopStateDetected.value = true
  })

  async function updateAppRouteConfigs(silent = false) {
    const { routing } = await getRoutingConfigs(
      getApiClient(),
      (data) => data.queries.system.getRouting,
      {},
      { silent },
    )
    seoConfigs.value = readSeoConfigs(routing)
  }

  function setCurrentRoute(route: RouteLocationNormalizedLoaded) {
    currentRoute.value = route
    const position = historyState().position ?? 0
    const access = route.meta['access']
    if (!access || access === 'ANONYMOUS') positions.anonymous = position
    if (!access || access === 'AUTHORIZED') positions.authorized = position
  }

  return {
    currentRoute,
    seoConfigs,
    isBackButtonInTopBar,
    isGamingHome,
    currentRouteName,
    realCurrentRouteName,
    previousRouteName,
    previousRouteUrl,
    desktopModal,
    isProfileLayout,
    isPopStateDetected,
    isCurrentRouteHasTopBar,
    nextRouteName,

    updateAppRouteConfigs,
    setCurrentRoute,
    setCurrentRouteIndex: (index: number) => void (positions.current = index),
    setLastNoModalRouteIndex: (index: number) => void (positions.lastNoModal = index),
    setBackButtonInTopBar: (flag: boolean) => void (isBackButtonInTopBar.value = flag),
    setRealCurrentRouteName: (name: string) => void (realCurrentRouteName.value = name),
    setPreviousRouteName: (name?: string) => void (previousRouteName.value = name),
    setPreviousRouteUrl: (address?: string) => void (previousRouteUrl.value = address),
    setDesktopModal: (modal: { isProfile: boolean } | null) => void (desktopModal.value = modal),
    setNextRouteName: (name?: string) => void (nextRouteName.value = name),
    resetPopState: () => void (isPopStateDetected.value = false),

    /** 0 also when the visit has shown nothing but pages with a top bar: what lies under them may be another site. */
    getModalRouteHistoryDelta: () =>
      positions.lastNoModal < 0 ? 0 : stepsBack(positions.current, positions.lastNoModal),
    getAuthorizedRouteHistoryDelta: () => positions.authorized && stepsBack(positions.current, positions.authorized),
    getAnonymousRouteHistoryDelta: () => positions.anonymous && stepsBack(positions.current, positions.anonymous),
    /** The page that a guest wanted when they were sent to log in. */
    getWantedRoute: () => historyState().toRoute,
    /** Where the login page returns to. */
    getLoginRedirectRoute: () => historyState().toRoute ?? historyState().back ?? undefined,
  }
})
