import { getNextFlowRouteName } from '@/core/app/composables'
import type { RouteName } from '@/core/routing'
import { useAppRouter } from '@/core/app/stores/router'
import { usePhoneAppStore } from './phoneApp.store'

/** Goes on to the next page of the first start. The list is read only then: a login in between shortens it. */
export function useNextPage() {
  const router = useAppRouter()
  const phoneApp = usePhoneAppStore()

  return () => {
    const name = getNextFlowRouteName(phoneApp.onboardingRoutes as RouteName[], router.currentRoute.value.name)
    return router.replace({ name })
  }
}
