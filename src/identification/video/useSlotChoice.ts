/*
 * Lets the customer pick a day and a slot, and books it. Opening loads the current meeting, the
 * slots and the user in turn, then shows the first day. book saves the chosen slot through the
 * store and returns to the verification page only if save reports success; a slot taken by someone
 * else brings a fresh list instead. Opening and booking share one loader.
 */
import { VideoVerificationStatus } from '@/api'
import { freshRead } from '@/api/client'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { RouteName } from '@/core/routing'
import { ServerTime } from '@/core/utils/date'
import { useIsStanding } from '@/core/utils/dom'
import { useCustomerDataStore, useUserStore } from '@/customer/session'
import { computed, shallowRef } from 'vue'
import { useOpening } from '../page/useOpening'
import { useStepDialog } from '../page/useStepDialog'
import { describeDay } from './meetingSlots'
import { useVerificationStore } from './verification.store'

const { SCHEDULED, INVITED, NO_ANSWER } = VideoVerificationStatus
const verificationPage = { name: RouteName.CUSTOMER_VERIFICATION }

/** Booking a video meeting, or moving the booked one. */
export function useSlotChoice() {
  const { $t } = useI18n()
  const router = useAppRouter()
  const customer = useCustomerDataStore()
  const user = useUserStore()
  const store = useVerificationStore()
  const { tell } = useStepDialog('meeting-slot')
  const isStanding = useIsStanding()

  const activeDay = shallowRef('')
  /** Stays chosen while another day is looked at. */
  const chosenSlotId = shallowRef<number>()

  const isRescheduling = computed(() => customer.videoVerificationStatus === SCHEDULED && store.isTimeChangeAvailable)
  // A day that has vanished from the store after a reload gives an empty list.
  const slots = computed(() => store.availableSlots.get(activeDay.value) ?? [])
  const dayTabs = computed(() =>
    [...store.availableSlots.keys()].map((day) => {
      // The server's time decides which day is called today, so a wrong clock on the phone does
      // not shift the names.
      const { key, date } = describeDay(day, ServerTime.now())
      return { id: day, label: $t(key, { date }) }
    }),
  )

  const { isLoading, hasFailed, open, withLoader } = useOpening(async () => {
    // Which slots are offered depends on whether a meeting is being moved.
    await store.syncUpcomingMeeting()
    await store.syncSlots()
    await user.loadUserData()
    activeDay.value = dayTabs.value[0]?.id ?? ''
  })

  const goBack = () => router.back(verificationPage)

  /** Says whether the slot is now the customer's. */
  async function save(slotId: number): Promise<boolean> {
    try {
      await store.saveScheduleMeeting(slotId)
      return true
    } catch (failure) {
      logger.error('The meeting could not be booked', failure)
      // With the screen gone there is nobody to tell, and book stops at the false answer.
      if (!isStanding()) return false
      const error = convertToBaseError(failure)
      if (error.code.equals('MEETING_SLOT_IS_OCCUPIED')) {
        await offerOtherSlots()
        return false
      }
      // Perhaps only the answer was lost.
      await Promise.allSettled([store.syncUpcomingMeeting()])
      // If slot 7 was saved but the answer got lost, the reloaded meeting has id 7 and the booking
      // counts as done. A failed reload is swallowed, so the customer sees the original error.
      if (store.getUpcomingMeeting?.id === slotId) return true
      void tell({ message: error.message })
      return false
    }
  }

  async function offerOtherSlots(): Promise<void> {
    // Until another slot is chosen, book returns at once and cannot send the occupied one again.
    chosenSlotId.value = undefined
    void tell({
      title: $t('DUV2_VV_TIME_BUSY_MODAL_TITLE'),
      message: $t('DUV2_VV_TIME_BUSY_MODAL_TEXT'),
      buttons: [{ label: $t('DUV2_CLOSE') }],
    })
    await store.syncSlots()
  }

  async function book(): Promise<void> {
    const slotId = chosenSlotId.value
    // Compared with undefined so that an id of 0 would still count. The loader check keeps a
    // second press from booking twice.
    if (slotId === undefined || isLoading.value) return
    await withLoader(async () => {
      if (!(await save(slotId)) || !isStanding()) return
      // The booking stands whatever becomes of these, and the verification page loads both again.
      await Promise.allSettled([store.syncUpcomingMeeting(), user.loadCustomerData(freshRead(true))])
      if (isStanding()) await router.backAsync(verificationPage)
    })
  }

  async function onTimeEnd(): Promise<void> {
    await user.loadUserData()
    const status = customer.videoVerificationStatus
    // Customers who are invited or gave no answer may still choose a slot and stay. For any other
    // status this screen is replaced, so going back does not return to it.
    if (status !== INVITED && status !== NO_ANSWER && isStanding()) await router.replace(verificationPage)
  }

  return {
    isLoading,
    hasFailed,
    isRescheduling,
    dayTabs,
    activeDay,
    slots,
    chosenSlotId,
    open,
    book,
    goBack,
    onTimeEnd,
  }
}
