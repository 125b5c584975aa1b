import type { RouteName, TsupisAgreementRouteName } from '@/core/routing'

export enum RouteAccess {
  /** Only a guest may open the page. */
  ANONYMOUS = 'ANONYMOUS',
  /** Only a logged-in customer may open it. */
  AUTHORIZED = 'AUTHORIZED',
  FORBIDDEN = 'FORBIDDEN',
}

/** The frame in which a page opens. */
export type RouteKind = 'default' | 'modal' | 'profile' | 'anonymousProfile' | 'blank' | 'landing' | 'prefetch'

type ValueOf<T> = T[keyof T]

/**
 * One page of the application. Views, prefetch steps and SEO controllers stand here by name; the file of that name
 * in a `route` folder holds them and is loaded when a navigation first needs it.
 */
export interface RouteRecord {
  kind: RouteKind
  name: ValueOf<typeof RouteName> | ValueOf<typeof TsupisAgreementRouteName>
  /** The server's routing configuration may replace it. */
  path: string
  access?: RouteAccess
  component?: string
  topBar?: string
  /** The strip above the page. */
  navigation?: string
  contentLoader?: string
  /** A view above the page that only a logged-in customer sees. */
  topAuthorizedSlot?: string
  fixedBar?: string
  prefetch?: string
  seoController?: string
  /** True hands the route's parameters to the page. */
  props?: Readonly<Record<string, unknown>> | true
  meta?: Readonly<Record<string, unknown>>
  /** Markup for the top bar, see `titleOf`. */
  title?: string
  topBarProps?: Readonly<Record<string, unknown>>
  isTabBarVisible?: boolean
  isFooterVisible?: boolean
  isFooterHidden?: boolean
  leftSideBar?: string
}

/** The top bar draws titles as markup, so that they follow a translation that arrives late. */
export const titleOf = (key: string) => `{{$t('${key}')}}`

/** What stands above the pages of the sports line. */
export const sportsStrip = {
  navigation: 'NavigationSportEventsRouteComponent',
  contentLoader: 'NavigationMainContentLoaderRouteComponent',
} as const
