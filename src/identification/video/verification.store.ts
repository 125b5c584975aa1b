/*
 * Keeps the free slots, the booked meeting and the open call flag for the whole customer session.
 * The sync methods fill this state from the server, and computed values derive texts, the room
 * address and nearness to the meeting from it. Booking and refusing only send the change and raise
 * a counter, so the caller has to sync afterwards to see the result. The counter and the
 * remembered customer together keep outdated answers from being stored.
 */
import {
  doRefuseMeeting,
  doScheduleMeeting,
  getAvailableMeetingSlots,
  getUpcomingMeeting as requestMeeting,
} from '@/api'
import { getApiClient } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { Timer } from '@/core/async'
import { DateTime, ServerTime } from '@/core/utils/date'
import { useCustomerMemory, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { isForeignSecureAddress } from '../verification/isForeignSecureAddress'
import { groupSlotsByDay, type MeetingSlot, type SlotsByDay } from './meetingSlots'

const minute = 60_000

/** The meetings of video verification: free slots, the booked one, and whether its call is open. */
export const useVerificationStore = defineStore('verification', () => {
  const rememberCustomer = useCustomerMemory()

  const availableSlots = shallowRef<SlotsByDay>(new Map())
  const getUpcomingMeeting = shallowRef<MeetingSlot | null>(null)
  const isTimeChangeAvailable = shallowRef(false)
  const isVideoVerificationStarted = shallowRef(false)
  /** Counts bookings and refusals: what was asked before one of them is out of date. */
  let writes = 0

  useSessionEnd(() => {
    availableSlots.value = new Map()
    getUpcomingMeeting.value = null
    isTimeChangeAvailable.value = false
    isVideoVerificationStarted.value = false
  })

  // The time is held in a ref because computed values would not notice a plain clock moving on.
  const now = shallowRef(ServerTime.now())
  watch(
    getUpcomingMeeting,
    (meeting, _, onCleanup) => {
      if (!meeting) return
      // Renewed at once, and synchronously with the new meeting, so nothing judges that meeting by
      // the time of an earlier tick.
      now.value = ServerTime.now()
      const timer = Timer.setInterval(() => (now.value = ServerTime.now()), minute)
      // Runs when the meeting is replaced or cleared, so at most one timer ticks.
      onCleanup(() => Timer.clearInterval(timer))
    },
    { flush: 'sync' },
  )

  const start = computed(() => getUpcomingMeeting.value && new DateTime(getUpcomingMeeting.value.startTime))
  const getUpcomingMeetingTime = computed(() => start.value?.toTime() ?? '')
  const getUpcomingMeetingDate = computed(() => start.value?.toFullDate() ?? '')
  const getUpcomingMeetingRoomUrl = computed(() => {
    const address = getUpcomingMeeting.value?.roomUrl
    return address && isForeignSecureAddress(address) ? address : undefined
  })
  // With 31 minutes left the difference is 1,860,000 ms and this is false; at 30 minutes it is
  // 1,800,000 and true. It stays true after the start, when the difference is negative.
  const isTimeToMeetingLessThirtyMinutes = computed(
    () => start.value !== null && start.value.timestamp - now.value <= 30 * minute,
  )
  // No meeting counts as an end at 0, hence false. The comparison is strict: at the very end time
  // the meeting is over.
  const isMeetingTimeStillAvailable = computed(() => (getUpcomingMeeting.value?.endTime ?? 0) > now.value)

  // Call it before a request and the returned check after it. The check fails if the customer has
  // changed or a booking or refusal has finished in between.
  function rememberState(): () => boolean {
    const isSameCustomer = rememberCustomer()
    const writesBefore = writes
    return () => isSameCustomer() && writes === writesBefore
  }

  async function syncSlots(): Promise<void> {
    const isCurrent = rememberState()
    // Read once, so the option and the request id agree even if the flag changes meanwhile.
    const toChangeTime = isTimeChangeAvailable.value
    const { availableMeetingSlots } = await getAvailableMeetingSlots(
      getApiClient(),
      (data) => data.queries.verification.getAvailableMeetingSlots,
      { options: { toChangeTime } },
      { id: `meeting-slots-${toChangeTime}-${writes}` },
    )
    // A new map each time: a shallowRef reacts to assignment, not to changes inside the map.
    if (isCurrent()) availableSlots.value = groupSlotsByDay(availableMeetingSlots ?? [])
  }

  async function syncUpcomingMeeting(): Promise<void> {
    const isCurrent = rememberState()
    const answer = await requestMeeting(
      getApiClient(),
      (data) => data.queries.verification.getUpcomingMeeting,
      undefined,
      {
        id: `upcoming-meeting-${writes}`,
      },
    )
    if (!isCurrent()) return
    getUpcomingMeeting.value = answer.meetingSlot ?? null
    isTimeChangeAvailable.value = answer.isTimeChangeAvailable ?? false
  }

  /** Moves the booked meeting, if there is one. Never repeated: the slot would be taken, by this very customer. */
  async function saveScheduleMeeting(meetingSlotId: number): Promise<void> {
    // With a booked slot of id 7 the request also carries rescheduledMeetingSlotId 7; without one
    // the key is left out altogether.
    const booked = getUpcomingMeeting.value
    await doScheduleMeeting(
      getApiClient(),
      (data) => data.mutations.verification.scheduleMeeting,
      { options: { meetingSlotId, ...(booked && { rescheduledMeetingSlotId: booked.id }) } },
      { retry: 0 },
    ).finally(() => (writes += 1))
  }

  // A failed refusal is counted as well, since a lost answer does not prove that the server did
  // nothing.
  async function refuseMeeting(): Promise<void> {
    await doRefuseMeeting(getApiClient(), (data) => data.mutations.verification.refuse, { options: {} }).finally(
      () => (writes += 1),
    )
  }

  // Runs once, when the store is first created. The slots are requested while
  // isTimeChangeAvailable is still false, so this first request asks for slots of a new booking.
  if (useSiteConfigStore().isVideoVerificationFeatureEnabled && useAuthStore().isLoggedIn) {
    void syncSlots()
    void syncUpcomingMeeting()
  }

  return {
    availableSlots,
    getUpcomingMeeting,
    isTimeChangeAvailable,
    isVideoVerificationStarted,
    getUpcomingMeetingTime,
    getUpcomingMeetingDate,
    getUpcomingMeetingRoomUrl,
    isTimeToMeetingLessThirtyMinutes,
    isMeetingTimeStillAvailable,
    syncSlots,
    syncUpcomingMeeting,
    saveScheduleMeeting,
    refuseMeeting,
    startVideoVerification: () => void (isVideoVerificationStarted.value = true),
    stopVideoVerification: () => void (isVideoVerificationStarted.value = false),
  }
})
