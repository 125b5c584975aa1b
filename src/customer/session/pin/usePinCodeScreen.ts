import type { PinCodePlace } from '@/api'
import { useAppRouter } from '@/core/app/stores/router'
import { RouteName } from '@/core/routing'
import { usePinCodeModule } from './pinCode.module'
import type { PinCodeRouteFrom } from './pinCodeState'
import type { PinCodeStep } from './PinCodeStep'

interface PinCodeRequest {
  /** Where the screen begins. Absent when a store has set step and place already, at the server's demand. */
  step?: PinCodeStep | undefined
  /** What the PIN releases. */
  place?: PinCodePlace | undefined
  /** The page to which the screen returns when its step is done or given up. */
  returnTo: PinCodeRouteFrom
}

/** Puts the PIN screen in the place of a logged-in customer's page. */
export function usePinCodeScreen(): (request: PinCodeRequest) => Promise<void> {
  const router = useAppRouter()
  const { mutations, actions } = usePinCodeModule()
  let isOpening = false

  return async ({ step, place, returnTo }) => {
    // A second navigation would cancel the first.
    if (isOpening) return
    isOpening = true
    mutations.setRouteFrom(returnTo)
    if (place) mutations.setPinCodePlace(place)
    if (step) mutations.setStep(step)
    try {
      await router.replace({ name: RouteName.PIN_CODE_PROFILE })
    } finally {
      isOpening = false
      // Without a connection the screen may not open, and then nobody else ends the flow.
      if (router.currentRoute.value.name !== RouteName.PIN_CODE_PROFILE) actions.abandon()
    }
  }
}
