/*
 * Drives the video verification screen by turning the customer's status and the booked meeting
 * into a card, and the card's buttons into actions. Opening loads the status and then the meeting
 * into their stores; the card is computed from both and follows them. Clicks go through a table
 * from action names to handlers, which navigate, ask in a dialog or call the store. Slow handlers
 * check that the screen still stands before they go on.
 */
import { CustomerConfigKey } from '@/api'
import { freshRead } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { useIsStanding, useWhileShown } from '@/core/utils/dom'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { computed, shallowRef } from 'vue'
import { useOpening } from '../page/useOpening'
import { useStepDialog } from '../page/useStepDialog'
import { useVerificationStore } from './verification.store'
import { getVideoCard, type CardAction } from './videoCards'

/** The screen of video verification. The status is the server's: the screen only books, declines and reloads. */
export function useVideoVerification() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const customer = useCustomerDataStore()
  const user = useUserStore()
  const store = useVerificationStore()
  const { tell, confirm } = useStepDialog('video-verification')
  const isStanding = useIsStanding()

  const reloadStatus = () => user.loadCustomerData(freshRead(false))

  // Read once at setup, so later changes of the customer record do not switch the start screen
  // back on or off.
  const isShowStartScreen = shallowRef(!customer.isVideoVerificationOnboardingShown)
  const { isLoading, hasFailed, open, withLoader } = useOpening(async () => {
    // One after the other: if the status cannot be loaded, the meeting is not asked for.
    await reloadStatus()
    await store.syncUpcomingMeeting()
  })
  // The next visit is to show the result, not the old room.
  useWhileShown(store.stopVideoVerification, store.stopVideoVerification)

  // Also depends on the store's minute clock, so the card can change to the one with the call
  // button while the customer just waits.
  const card = computed(() =>
    getVideoCard(
      {
        status: customer.videoVerificationStatus,
        expiration: customer.videoVerificationStatusExpiration,
        isTimeChangeAvailable: store.isTimeChangeAvailable,
        isMeetingNear: store.isTimeToMeetingLessThirtyMinutes,
        meeting: { date: store.getUpcomingMeetingDate, time: store.getUpcomingMeetingTime },
      },
      $t,
    ),
  )

  const openSupport = () => router.push({ name: RouteName.SUPPORT })
  const openSlotChoice = () => router.push({ name: RouteName.CUSTOMER_VERIFICATION_SELECT_TIME })

  async function onHideStartScreen(): Promise<void> {
    // Hidden before the save, so the customer does not wait for the server.
    isShowStartScreen.value = false
    const config = CustomerConfigKey.IS_VIDEO_VERIFICATION_ONBOARDING_SHOWN
    const isSaved = await user.setAdditionalPropsUser({ config, value: { value: true } })
    // The screen is made anew after the booking, perhaps before the record is reloaded.
    if (isSaved && isStanding()) customer.updateLocalCustomerData({ isVideoVerificationOnboardingShown: true })
  }

  async function onClickButtonInvited(): Promise<void> {
    await withLoader(store.syncSlots)
    // The customer may have left while the slots were loading; a late answer must not navigate or
    // open a dialog.
    if (!isStanding()) return
    // Counts days rather than slots, as the map is grouped by day. An empty map leads to the offer
    // of help.
    if (store.availableSlots.size > 0) {
      await openSlotChoice()
      return
    }
    const wantsHelp = await confirm({
      title: $t('DUV2_VV_NOT_TIME_MODAL_TITLE'),
      message: $t('DUV2_VV_NOT_TIME_MODAL_TEXT'),
      buttons: [{ label: $t('JSP_HELP') }, { label: $t('DUV2_CLOSE') }],
    })
    if (wantsHelp) await openSupport()
  }

  async function onRefuse(): Promise<void> {
    const isSure = await confirm({
      title: $t('DUV2_VV_REFUSE_MODAL_TITLE'),
      message: $t('DUV2_VV_REFUSE_MODAL_TEXT'),
      buttons: [{ label: $t('DUV2_VV_REFUSE_BUTTON') }],
    })
    if (!isSure) return
    try {
      // The refusal comes before the reload, so that the reload can bring the status that follows
      // from it. An error thrown by either step ends in the same message.
      await withLoader(async () => {
        await store.refuseMeeting()
        await reloadStatus()
      })
    } catch (error) {
      logger.error('refuseMeeting error:', error)
      await tell({ message: convertToBaseError(error).message })
    }
  }

  async function startCall(): Promise<void> {
    // The store gives no address when there is no meeting or its address fails the check, so the
    // call opens only with an accepted one.
    if (store.getUpcomingMeetingRoomUrl) store.startVideoVerification()
    else await tell({ message: $t('DUV2_TECHNICAL_ERROR') })
  }

  // The Record type makes the compiler demand a handler as soon as a new CardAction is added.
  const actions: Record<CardAction, () => unknown> = {
    back: () => router.back(),
    support: openSupport,
    'choose-time': onClickButtonInvited,
    'change-time': openSlotChoice,
    refuse: onRefuse,
    'start-call': startCall,
  }

  return {
    isLoading,
    hasFailed,
    isShowStartScreen,
    customerVerificationStateProps: computed(() => card.value.props),
    open,
    onHideStartScreen,
    // The card is looked up at the click, not when the handler is made, so the action fits the
    // card as it is now.
    onClickAction: () => actions[card.value.first](),
    onClickActionSecond: () => card.value.second && actions[card.value.second](),
    onChangeTime: openSlotChoice,
    onTimeEnd: () => user.loadUserData(),
  }
}
