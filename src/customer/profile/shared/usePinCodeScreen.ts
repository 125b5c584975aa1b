import type { PinCodePlace } from '@/api'
import { RouteName } from '@/core/routing'
import type { PinCodeStep } from '@/customer/session'
import { usePinCodeModule } from '@/customer/session/pin/pinCode.module'
import { useRouter } from 'vue-router'

/** Puts the PIN screen in the place of a page, to which it returns when its step is done or given up. */
export function usePinCodeScreen(returnTo: string): (step: PinCodeStep, place?: PinCodePlace) => Promise<void> {
  const router = useRouter()
  const { mutations, actions } = usePinCodeModule()
  let isOpening = false

  return async (step, place) => {
    // A second navigation would cancel the first.
    if (isOpening) return
    isOpening = true
    mutations.setRouteFrom({ name: returnTo })
    if (place) mutations.setPinCodePlace(place)
    mutations.setStep(step)
    try {
      await router.replace({ name: RouteName.PIN_CODE_PROFILE })
    } finally {
      isOpening = false
      // Without a connection the screen may not open, and then nobody else ends the flow.
      if (router.currentRoute.value.name !== RouteName.PIN_CODE_PROFILE) actions.abandon()
    }
  }
}
