import { isFirstAppLaunch } from '@/device/keystore'
import { usePhoneAppStore } from '@/device/services/store'
import { RouteName } from '@/core/routing'
import { loadPushService } from '@/shell/boot/loadPushService'
import type { RouteLocationRaw } from 'vue-router'

const hasPageInAddress = () => !['', '#', '#/'].includes(window.location.hash)

/**
 * The first page of a visit: the onboarding pages on the first start of an installation, later the flow login, unless
 * the URL names a page. Chosen once per page life.
 */
export function createFirstStartGuard(): () => Promise<RouteLocationRaw | undefined> {
  let asking: Promise<boolean> | undefined
  let isChosen = false

  async function prepareOnboarding() {
    const isFirstLaunch = await isFirstAppLaunch()
    // The onboarding list asks whether push messages can be offered, which is known only then.
    if (isFirstLaunch) await (await loadPushService()).syncConfig()
    return isFirstLaunch
  }

  return async () => {
    if (isChosen) return undefined
    // A link that arrives meanwhile begins another navigation, which gets the same answer.
    const isFirstLaunch = await (asking ??= prepareOnboarding())
    isChosen = true

    const { onboardingRoutes, isFlowLoginEnabled } = usePhoneAppStore()
    const flowLogin = isFlowLoginEnabled && !hasPageInAddress() ? RouteName.FLOW_LOGIN : undefined
    const name = isFirstLaunch ? onboardingRoutes[0] : flowLogin
    return name ? { name, replace: true } : undefined
  }
}
