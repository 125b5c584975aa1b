import { isFirstAppLaunch } from '@/device/keystore'
import { usePhoneAppStore } from '@/device/store'
import { RouteName } from '@/core/routing'
import { usePushService } from '@/support'
import type { RouteLocationRaw } from 'vue-router'

const hasPageInAddress = () => !['', '#', '#/'].includes(window.location.hash)

/**
 * The first page of a visit: the onboarding pages on the first start of an installation, later the flow login, unless
 * the address names a page. Asked once per page life.
 */
export function createFirstStartGuard(): () => Promise<RouteLocationRaw | undefined> {
  let isFirstNavigation = true

  return async () => {
    if (!isFirstNavigation) return undefined
    isFirstNavigation = false

    const phoneApp = usePhoneAppStore()
    let target: string | undefined
    if (await isFirstAppLaunch()) {
      // The list asks whether push messages can be offered, which is known only now.
      await usePushService().syncConfig()
      target = phoneApp.onboardingRoutes[0]
    } else if (phoneApp.isFlowLoginEnabled && !hasPageInAddress()) {
      target = RouteName.FLOW_LOGIN
    }
    return target ? { name: target, replace: true } : undefined
  }
}
