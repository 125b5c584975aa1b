import { useRouterStore } from '@/core/app/stores/router'
import { defineStore } from 'pinia'
import { shallowRef, watch } from 'vue'

/** From which page a redirect brought the customer, so that the page can say why. It holds until the route changes. */
export const useSportlineRedirectInfoStore = defineStore('sportline-redirect-info', () => {
  const router = useRouterStore()
  const redirectedFromRoute = shallowRef<string | null>(null)

  /** Call it after the redirect has arrived; the arrival itself would clear it. */
  function showRedirectWasHandledInfo({ from }: { from: string }): void {
    redirectedFromRoute.value = from
  }

  function clearRedirectWasHandledInfo(): void {
    redirectedFromRoute.value = null
  }

  watch(() => router.currentRoute, clearRedirectWasHandledInfo, { flush: 'sync' })

  return { redirectedFromRoute, showRedirectWasHandledInfo, clearRedirectWasHandledInfo }
})
