import { useRouterStore } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { usePaymentsModule } from '../store/payments.module'

/** Keeps the page before the deposit pages as the place to return to after paying. */
export function setPreviousPageUrl(): void {
  const { previousRouteUrl } = useRouterStore()
  if (!previousRouteUrl || previousRouteUrl.includes(RouteName.DEPOSITS)) return
  usePaymentsModule().actions.setMobileRedirectUrl(previousRouteUrl)
}
