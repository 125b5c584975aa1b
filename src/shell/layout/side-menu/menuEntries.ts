import { RouteName } from '@/core/routing'
import type { NavigationItem } from '@/core/app/stores/navigation'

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

/** Thousands stand apart, as in amounts of money. */
export const groupThousands = (digits: string) => digits.replaceAll(/\B(?=(?:\d{3})+$)/g, '\u00a0')
