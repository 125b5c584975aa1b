import { useRootStore } from '@/core/app/stores/root'
import { useAppRouter } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { RouteName } from '@/core/routing'
import { shallowReadonly, shallowRef, watch } from 'vue'

/**
 * Reads the site configuration's switch of the landing page, once. At a cold start that waits for the end of the splash
 * screen: behind it nothing is laid out, and every block would take itself for scrolled into view.
 */
export function useLandingSwitch() {
  const root = useRootStore()
  const router = useAppRouter()
  const siteConfig = useSiteConfigStore()
  const isOpen = shallowRef(false)

  watch(
    () => root.isAppMainContentLoaded,
    async (isStarted) => {
      if (!isStarted) return
      isOpen.value = siteConfig.isLandingAndroidEnabled
      // With an entry of its own, Back would lead here and from here there again.
      if (!isOpen.value) await router.replace({ name: RouteName.ERROR_NOT_FOUND_404 })
    },
    { immediate: true },
  )

  return { isOpen: shallowReadonly(isOpen) }
}
