import {
  useRouter,
  type LocationQueryValue,
  type NavigationFailure,
  type RouteLocationRaw,
  type RouteParamValue,
  type Router,
} from 'vue-router'
import type { RouteSeoConfig } from './seoConfigs'

export interface PushOptions {
  /** Does nothing when the customer has gone back in the history since the last navigation ended. */
  cancelOnPopstate?: boolean
  /** The new page opens at the scroll offset of the present one. */
  saveScrollPosition?: boolean
}

type NavigationResult = Promise<NavigationFailure | void | undefined>

/** The application's one router: the platform's, with navigation verbs of its own. */
export interface AppRouter extends Omit<Router, 'push' | 'replace' | 'back'> {
  push(to: RouteLocationRaw, options?: PushOptions): NavigationResult
  replace(to: RouteLocationRaw): NavigationResult
  /** One step back; on the first page of a visit the fallback, or home, takes its place. */
  back(fallback?: RouteLocationRaw): void
  /** Like `back`, and resolves when the step has been taken. */
  backAsync(fallback?: RouteLocationRaw): Promise<void>
  /** Like `back`, and skips the entries that pages inside frames have added. */
  forceBack(fallback?: RouteLocationRaw): void
  /** Leaves every page with a top bar that lies over the last ordinary one; for home when the visit has shown none. */
  closeModal(): Promise<void>
  /** Puts the page in place of all pages with a top bar that lie over the last ordinary one. */
  replaceModal(to: RouteLocationRaw): Promise<void>

  getPrevHistoryUrl(): string | undefined
  isPopStateDetected(): boolean
  isStepBack(): boolean
  getHref(to: RouteLocationRaw): { relative: string; absolute: string }
  canNavigateTo(to: RouteLocationRaw): boolean
  getParam(name: string): RouteParamValue | RouteParamValue[] | undefined
  getQuery(name: string): LocationQueryValue | LocationQueryValue[] | undefined
  getName(): string | undefined
  isOpenedByPush(): boolean
  removePushQuery(): void

  /** In a snapshot for search engines a redirect opens a page that tells its code; elsewhere the location stays. */
  resolveRedirectLocation(to: RouteLocationRaw, code?: '301' | '302'): RouteLocationRaw
  resolve301location(to: RouteLocationRaw): RouteLocationRaw
  resolve302location(to: RouteLocationRaw): RouteLocationRaw
  pushRedirect(to: RouteLocationRaw, code: number, options?: PushOptions): NavigationResult
  push301(to: RouteLocationRaw, options?: PushOptions): NavigationResult
  push302(to: RouteLocationRaw, options?: PushOptions): NavigationResult

  /** How the navigation under way was started; all three end with it. */
  isReplaced(): boolean
  isModalReplaced(): boolean
  doSaveScrollPosition(): boolean
  processAfterEach(): void

  /** A redirect that replaces the history entry counts as a replacement for what follows. */
  noteRedirect(location: RouteLocationRaw | undefined): void
  /** For prefetch steps: goes on, to the location when there is one. */
  next(proceed: (location?: RouteLocationRaw) => void, location?: RouteLocationRaw): void
  setSeoConfigs(configs: ReadonlyMap<string, RouteSeoConfig>): void
  getSeoConfig(routeName: string): RouteSeoConfig | undefined
}

/** The application's router, inside a component's set-up. */
export const useAppRouter = (): AppRouter => useRouter() as unknown as AppRouter
