import { useAppRouter, useRouterStore } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'

/** The ways out of the identification page. */
export function useCloseIdentification() {
  const router = useAppRouter()
  const routes = useRouterStore()

  function closeIdentification(): void {
    // A second, impatient tap must not step over the page before.
    if (!router.isPopStateDetected()) router.back()
  }

  /** Leaves no second entry of the profile in the history. */
  async function closeIdentificationAndGoToTheProfile(): Promise<void> {
    if (routes.currentRouteName === RouteName.PROFILE || routes.previousRouteName === RouteName.PROFILE) {
      closeIdentification()
    } else await router.replace({ name: RouteName.PROFILE })
  }

  return { closeIdentification, closeIdentificationAndGoToTheProfile }
}
