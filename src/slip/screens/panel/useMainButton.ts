import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { RouteName } from '@/core/routing'
import { MetrikaEnterSource, useAnalytics } from '@/device/services/analytics'
import { useIdentificationStateStore, useIdentifiedUser } from '@/identification'
import { MONEY_REST_TIME, useButtonRest } from '@/ui-kit/base/useButtonRest'
import { computed, watch } from 'vue'
import { useRouter } from 'vue-router'
import { SlipMainButtonMode, SlipResultState } from '../../enums'
import { useSlipStore } from '../../slip.store'

/**
 * Where a tap on the slip's main button leads.
 *
 * "Place bet" can come under a finger that means something else: after a tap that corrects the stake, accepts new odds,
 * leaves a result or closes a dialog, and by itself, when odds, markets or the balance change while the finger comes
 * down. So the button rests for a moment each time, and a bet is never placed nor a change accepted that nobody has
 * looked at. After the slip has opened or a result has closed "Place bet" rests longer, from when it can first be
 * pressed: a runner that was just tapped waits for the server's answer before. Behind a placed bet every press begins
 * that rest anew, until the customer has paused once.
 */
export function useMainButton() {
  const slip = useSlipStore()
  const dialogs = useDialogsStore()
  const identification = useIdentificationStateStore()
  const { mayGamble } = useIdentifiedUser()
  const analytics = useAnalytics()
  const router = useRouter()

  const { isResting: isNewMeaning, rest } = useButtonRest()
  watch(() => slip.resultState === SlipResultState.INITIAL, rest, { flush: 'sync' })
  watch(() => dialogs.currentDialog, rest, { flush: 'sync' })
  // Whoever has just typed a stake knows what the button now says, and is often quicker than the rest.
  const getStakes = () => [slip.stakeInputValue, ...slip.betEvents.map(({ betValue }) => betValue)].join()
  watch(
    () => ({ mode: slip.mainButtonMode, total: slip.multiSinglesTotalPrice, stakes: getStakes() }),
    (now, before) => {
      const isNews = now.mode !== before.mode || now.total > before.total
      if (isNews && now.stakes === before.stakes) rest()
    },
    { flush: 'sync' },
  )

  const { isResting: isNewSlip, rest: restAfterOpening } = useButtonRest(MONEY_REST_TIME)
  const isShown = () => !slip.isHidden && slip.resultState === SlipResultState.INITIAL
  const isReady = computed<boolean>(
    (before) => isShown() && slip.slipEventsCount > 0 && (before || !slip.isSyncInProgress),
  )
  watch(isReady, (ready) => ready && restAfterOpening(), { immediate: true })

  // Whoever goes on tapping "Place bet" meets a button that leaves the result, perhaps a price behind it, and then this
  // one again.
  const { isResting: hasJustLeftResult, rest: noteResultLeft } = useButtonRest(MONEY_REST_TIME)
  watch(
    () => !slip.isHidden && slip.resultState === SlipResultState.SUCCESS,
    (isPlaced) => isPlaced || noteResultLeft(),
    // The success of a bet whose first answer was lost gives way to the customer's bets at once.
    { flush: 'sync' },
  )
  let mayBeBurst = false
  watch(isShown, (shown) => (mayBeBurst = shown && hasJustLeftResult.value))

  /** Also for the taps that no click follows: quick ones, and those on a disabled button. */
  function touch() {
    if (mayBeBurst && isNewSlip.value) restAfterOpening()
  }

  const isResting = computed(
    () => isNewMeaning.value || (isNewSlip.value && slip.mainButtonMode === SlipMainButtonMode.READY_TO_PLACE_BET),
  )

  async function logIn() {
    analytics.clickMap({ enter: MetrikaEnterSource.BET_SLIP })
    await router.push({ name: RouteName.LOGIN })
  }

  /**
   * Only an identified customer may pay in. One whose data say no waits for the record of the identification. While that
   * does not come, the page of the deposits asks for it again; whoever has tapped "identify" is told to do so.
   */
  async function depositOrIdentify() {
    const tappedMode = slip.mainButtonMode
    if (!mayGamble.value) await identification.waitForGettingIdentificationState()
    if (slip.mainButtonMode !== tappedMode || slip.isHidden) return

    slip.handleSlipClose()
    const mustIdentify = identification.isStateAnswered || tappedMode === SlipMainButtonMode.IDENTIFICATION_REQUIRED
    if (!mayGamble.value && mustIdentify) return identification.showIdentificationStatusModal()
    analytics.clickMap({ deposit: 'betSlipDeposit' })
    await router.push({ name: RouteName.DEPOSITS })
  }

  async function press(): Promise<void> {
    touch()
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

  return { isResting, touch, press }
}
