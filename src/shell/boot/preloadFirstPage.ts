import { deviceCustomerLoginStorage } from '@/customer/session'
import { featureRoutes, mainRoutes } from '@/shell/router/table'
import { preloadRouteFile } from '@/shell/router/viewRegistry'
import { START_LOCATION, type RouterMatcher } from 'vue-router'

/** Fetches the code of the page that the URL names, while the phone and the server are being asked. */
export function preloadFirstPage(table: RouterMatcher, preload = preloadRouteFile): void {
  const path = window.location.hash.slice(1)
  // Without a page in the URL a new phone shows the login, and a customer's the home page.
  if (!path && !deviceCustomerLoginStorage.getLogin()) return
  const { name } = table.resolve({ path: path.split('?', 1)[0] || '/' }, START_LOCATION)
  const route = [...mainRoutes, ...featureRoutes.flat()].find((record) => record.name === name)
  if (!route) return
  const { prefetch, component, navigation, contentLoader } = route
  for (const file of [prefetch, component, navigation, contentLoader]) if (file) preload(file)
}
