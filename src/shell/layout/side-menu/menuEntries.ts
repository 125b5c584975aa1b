import { isObject } from '@/core/guards'
import { RouteName } from '@/core/routing'
import type { NavigationItem } from '@/core/stores/navigation'

type Items = readonly NavigationItem[]

export const findChildren = (item: NavigationItem | undefined, flag: 'isPrimary' | 'isGeneric' | 'isSearch'): Items =>
  item?.children?.filter(({ props }) => props?.[flag]) ?? []

/** What the groups of one kind hold, as one list. */
export const getEntries = (tab: NavigationItem | undefined, kind: 'isPrimary' | 'isGeneric'): Items =>
  findChildren(tab, kind).flatMap(({ children = [] }) => children)

/** The main entries of all tabs, each page once: a snapshot for search engines holds every main link. */
export function getAllTabsEntries(tabs: Items): Items {
  const seen = new Set<string>()
  return tabs
    .flatMap((tab) => getEntries(tab, 'isPrimary'))
    .filter(({ routeName = '', props }) => {
      const page = `${routeName}${props?.['routeParams'] ?? ''}`
      const isNew = !page || !seen.has(page)
      seen.add(page)
      return isNew
    })
}

const promotionPages: readonly unknown[] = [RouteName.PROMOTIONS, RouteName.PROMOTION_DETAILS, RouteName.BONUS_WALLET]

/** The tab that the menu opens with: the one that fits the page, else the first. */
export function chooseTabId(tabs: Items, currentRouteName: unknown): string {
  const promotions = promotionPages.includes(currentRouteName) && tabs.find(({ id }) => id.includes('promo'))
  return (promotions || tabs[0])?.id ?? ''
}

/** The parameters of an entry's page, which the server sends as text. Fails when that is no record. */
export function parseRouteParams(text: string | number | boolean | undefined): Record<string, string> {
  if (!text) return {}
  const params: unknown = JSON.parse(String(text))
  if (!isObject(params) || Array.isArray(params)) throw new TypeError('The parameters of a route are no record')
  return params as Record<string, string>
}

/** Thousands stand apart, as in amounts of money. */
export const groupThousands = (digits: string) => digits.replaceAll(/\B(?=(?:\d{3})+$)/g, '\u00a0')
