import type { NavigationItem } from './NavigationItem'

function isActive(item: NavigationItem, routeName: string): boolean {
  const { navigatedFrom, children = [] } = item
  if (item.isActive != null) return item.isActive
  if (item.routeName === routeName) return true
  // An entry that names its routes knows better than its children.
  if (routeName && navigatedFrom) return navigatedFrom.includes(routeName)
  return children.some((child) => isActive(child, routeName))
}

/** Copies of the entries that say whether they lead to the route. Below an inactive entry nothing is marked. */
export function markActiveNavigationItems(items: readonly NavigationItem[], routeName: string): NavigationItem[] {
  return items.map((item) => {
    if (!isActive(item, routeName)) return { ...item }
    const { children, ...entry } = item
    return {
      ...entry,
      isActive: true,
      ...(children?.length && { children: markActiveNavigationItems(children, routeName) }),
    }
  })
}
