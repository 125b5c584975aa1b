import { Timer } from '@/core/async'
import { RouteName } from '@/core/routing'
import { localStorageManager } from '@/core/storage'
import { useRouterStore } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useRegistrationModule } from '@/customer/registration'
import { deviceCustomerLoginStorage } from '@/customer/session'
import type { Router } from 'vue-router'

const countKey = 'idleRedirectCount'

/** The query stands before the "#" or in the route behind it. */
const hasParameter = (name: string) =>
  [window.location.search, window.location.hash.split('?', 2)[1]].some((query) => new URLSearchParams(query).get(name))

/**
 * Takes a guest who only looks around to the registration, a few times in the life of an installation. On a phone that
 * a customer has used, never. Nobody cancels the wait: what holds at its end decides.
 */
export function armIdleRegistration(router: Pick<Router, 'push'>): void {
  const isCustomersPhone = () => Boolean(deviceCustomerLoginStorage.getLogin())
  if (isCustomersPhone()) return

  const { idleRedirectCount, idleTimeToRedirect, marketingLinkIdleRedirect, marketingLinkParam } =
    useSiteConfigStore().idleRegistrationProps
  const seconds =
    marketingLinkParam && hasParameter(marketingLinkParam) ? marketingLinkIdleRedirect : idleTimeToRedirect
  const count = Number(localStorageManager.getItem(countKey)) || 0
  if (count > idleRedirectCount || !seconds) return

  Timer.setTimeout(() => {
    const hasStarted = Boolean(useRegistrationModule().state.startTimeRegistration)
    if (isCustomersPhone() || hasStarted || useRouterStore().currentRouteName === RouteName.LOGIN) return
    localStorageManager.setItem(countKey, String(count + 1))
    void router.push({ name: RouteName.REGISTRATION })
  }, seconds * 1_000)
}
