import { RouteName } from '@/core/routing'
import { useAppRouter } from '@/core/app/stores/router'
import { onBeforeUnmount } from 'vue'
import type { PinCodeContext } from './pinCode.module'

export const flowPages: readonly string[] = [
  RouteName.PIN_CODE,
  RouteName.PIN_CODE_PROFILE,
  RouteName.RESTORE_PIN,
  RouteName.RESTORE_PIN_PROFILE,
]

/**
 * For the pages of the PIN flow. Leaving one abandons the flow, however that comes about: the Back key, a link, a lost
 * session. Only the flow's other pages go on with it, and a page for which `isHandedOver` says so.
 */
export function useAbandonOnLeave(
  { actions }: PinCodeContext,
  isHandedOver: (routeName: string) => boolean = () => false,
): void {
  const router = useAppRouter()

  // By now the router stands on the next page, which is not set up yet.
  onBeforeUnmount(() => {
    const next = router.getName() ?? ''
    if (!flowPages.includes(next) && !isHandedOver(next)) actions.abandon()
  })
}
