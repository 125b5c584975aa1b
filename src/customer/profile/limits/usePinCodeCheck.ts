import { PinCodePlace } from '@/api'
import { RouteName } from '@/core/routing'
import { PinCodeStep, usePinCodeScreen } from '@/customer/session'
import { useResponsibleGamblingStore } from './responsibleGambling.store'
import { ResponsibleGamblingLimitsType, type ParkedChange } from './vocabulary'

const pages = {
  [ResponsibleGamblingLimitsType.BET]: RouteName.RESPONSIBLE_GAMBLING_BETTING_LIMITS,
  [ResponsibleGamblingLimitsType.DEPOSIT]: RouteName.RESPONSIBLE_GAMBLING_DEPOSIT_LIMITS,
  [ResponsibleGamblingLimitsType.SELF_EXCLUSION]: RouteName.RESPONSIBLE_GAMBLING_SELF_EXCLUSION,
}

/** Parks a change and asks for the PIN code. The page of that kind opens anew afterwards and finds the change. */
export function usePinCodeCheck(kind: ResponsibleGamblingLimitsType): (change: ParkedChange) => Promise<void> {
  const store = useResponsibleGamblingStore()
  const openPinCodeScreen = usePinCodeScreen()

  return (change) => {
    store.park(change)
    // The server knows one place for limits and self-exclusion alike.
    return openPinCodeScreen({
      step: PinCodeStep.VERIFY,
      place: PinCodePlace.SELF_EXCLUSION,
      returnTo: { name: pages[kind] },
    })
  }
}
