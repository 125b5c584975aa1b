import { getAppOrigin } from '@/api/client'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { toLogText } from '@/core/errors'
import { QueryParameterName } from '@/core/routing'
import { MetrikaGoal, useAnalytics } from '@/device/services/analytics'
import type { Push } from '@/device/push'

/** The page of a push, which can tell by its query where the customer came from. */
export function toPushTarget(url: string, origin: string): { path: string; query: Record<string, string> } {
  try {
    const address = new URL(origin + url)
    address.searchParams.append(QueryParameterName.FROM_PUSH, 'true')
    return { path: address.pathname, query: Object.fromEntries(address.searchParams) }
  } catch {
    return { path: url, query: {} }
  }
}

/** A push that was tapped opens its page, if it names one; one that only arrives is counted. */
export function handlePush({ url, isClick, isBackground, message }: Push): void {
  console.info(toLogText(`[PushService] redirectUri=${url}`))
  const { push } = useAnalytics()
  if (!isClick) return push(MetrikaGoal.Z_PUSH_DISPLAY, { pushNotifications: { displayed: message } })

  // The bus keeps it while the application starts, so that the push which has started it finds its page too.
  if (url) useEventsBus().emit(AppBusEvent.REDIRECT, { to: toPushTarget(url, getAppOrigin()), replace: isBackground })
  return push(MetrikaGoal.Z_PUSH_CLICK, { pushNotifications: { clicked: message } })
}
