import { RouteName } from '@/core/routing'
import { MetrikaEnterSource, useAnalytics } from '@/device/services/analytics'
import { useIdentificationStateStore, useIdentifiedUser } from '@/identification'
import { watch } from 'vue'
import { useRouter } from 'vue-router'
import { SlipMainButtonMode, SlipResultState } from '../../enums'
import { useSlipStore } from '../../slip.store'
import { useButtonRest } from '../useButtonRest'

/**
 * Where a tap on the slip's main button leads.
 *
 * One tap can put "Place bet" under the finger: one that corrects the stake, accepts new odds or leaves a result. So
 * the button rests for a moment after each of them, and a double tap never places a bet that nobody has looked at.
 */
export function useMainButton() {
  const slip = useSlipStore()
  const identification = useIdentificationStateStore()
  const { isIdentifiedUser } = useIdentifiedUser()
  const analytics = useAnalytics()
  const router = useRouter()

  const { isResting, rest } = useButtonRest()
  watch(() => slip.resultState === SlipResultState.INITIAL, rest, { flush: 'sync' })

  async function logIn() {
    analytics.clickMap({ enter: MetrikaEnterSource.BET_SLIP })
    await router.push({ name: RouteName.LOGIN })
  }

  /** Nobody counts as identified until the server has said so, and only who is may pay in. */
  async function depositOrIdentify() {
    const tappedMode = slip.mainButtonMode
    if (!identification.isStateReady) await identification.waitForGettingIdentificationState()
    if (slip.mainButtonMode !== tappedMode || slip.isHidden) return

    slip.handleSlipClose()
    if (!isIdentifiedUser.value) return identification.showIdentificationStatusModal()
    analytics.clickMap({ deposit: 'betSlipDeposit' })
    await router.push({ name: RouteName.DEPOSITS })
  }

  async function press(): Promise<void> {
    if (isResting.value) return
    rest()
    switch (slip.mainButtonMode) {
      case SlipMainButtonMode.NOT_LOGGED_IN:
        return logIn()
      case SlipMainButtonMode.NOT_ENOUGH_BALANCE:
      case SlipMainButtonMode.IDENTIFICATION_REQUIRED:
        return depositOrIdentify()
      default:
        return slip.handleMainButtonClick()
    }
  }

  return { isResting, press }
}
