/*
 * Tests the video verification from three sides: which buttons a status leads to, how the camera
 * is asked for, and how the store treats a booked meeting. The first two work on plain values and
 * stubs. The store tests sign in to the test backend, book a real slot there through the store,
 * and then move the clock, swap the room address or end the session.
 */
import { demand } from '../../../backend/verification/state.ts'
import { VideoVerificationStatus as Status } from '@/api'
import { useAuthStore } from '@/core/app/stores/session'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { ServerTime } from '@/core/utils/date'
import { useUserStore } from '@/customer/session'
import { afterEach, assert, describe, expect, it, vi } from 'vitest'
import { askForCamera } from './askForCamera'
import { useVerificationStore } from './verification.store'
import { getVideoCard } from './videoCards'

afterEach(() => vi.useRealTimers())

// Each row gives status, whether the time may be changed, whether the meeting is near, then the
// first and second action. The null row shows that nearness means nothing without a status.
it.each([
  [Status.NO_ANSWER, false, false, 'choose-time', 'refuse'],
  [Status.SCHEDULED, false, true, 'start-call', 'back'],
  [Status.SCHEDULED, false, false, 'back', 'support'],
  [Status.SCHEDULED, true, false, 'back', undefined],
  [Status.MISSED, true, false, 'change-time', 'refuse'],
  [Status.MISSED, false, false, 'back', 'support'],
  [Status.ACCEPT_IGNORE, false, false, 'back', 'support'],
  [null, false, true, 'back', undefined],
])('%s (may move: %s, near: %s) offers %s and %s', (status, isTimeChangeAvailable, isMeetingNear, first, second) => {
  const situation = { status, isTimeChangeAvailable, isMeetingNear, expiration: null, meeting: { date: '', time: '' } }
  expect(getVideoCard(situation, (key) => key)).toMatchObject({ first, second })
})

// With no devices listed the camera is requested once and its track stopped once; with a listed
// device it is not requested at all. So one number serves both counts.
it.each([
  { listed: [], stops: 1 },
  { listed: [{ kind: 'audioinput' }], stops: 0 },
])('leaves no camera running when the devices are $listed', async ({ listed, stops }) => {
  const stop = vi.fn()
  const getUserMedia = vi.fn(async () => ({ getTracks: () => [{ stop }] }))
  vi.stubGlobal('navigator', { mediaDevices: { enumerateDevices: async () => listed, getUserMedia } })
  await askForCamera()
  // Restored before the expectations, so a failing one does not leave the stub behind.
  vi.unstubAllGlobals()
  expect(getUserMedia).toHaveBeenCalledTimes(stops)
  expect(stop).toHaveBeenCalledTimes(stops)
})

describe('a booked meeting', () => {
  const current = useBackendInTests()

  // Leaves the meeting booked on the backend but not loaded into the store; tests that need it
  // there call syncUpcomingMeeting themselves.
  async function book() {
    const { world } = current.server.backend
    const customer = world.customers.find('1000001')
    assert(customer)
    demand(world, customer, 'video')
    await useUserStore().auth({ username: customer.login, password: customer.password })
    await current.server.settle()
    const store = useVerificationStore()
    await store.syncSlots()
    // The days are flattened into one list, so the sixth slot may belong to a later day. The
    // assert stops the test if there are fewer.
    const slot = [...store.availableSlots.values()].flat()[5]
    assert(slot)
    await store.saveScheduleMeeting(slot.id)
    return { store, slot }
  }

  it('comes near and ends without being loaded again', async () => {
    const { store, slot } = await book()
    // Must come before the sync, which starts the store's interval. Only intervals are faked, so
    // other timers keep running for the requests.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
    await store.syncUpcomingMeeting()
    function goTo(moment: number) {
      // The clock is set first, then one minute passes, so that the tick reads the new time.
      vi.spyOn(ServerTime, 'now').mockReturnValue(moment)
      vi.advanceTimersByTime(60_000)
    }

    goTo(slot.startTime - 31 * 60_000)
    expect(store.isTimeToMeetingLessThirtyMinutes).toBe(false)
    goTo(slot.startTime - 30 * 60_000)
    expect(store.isTimeToMeetingLessThirtyMinutes).toBe(true)
    expect(store.isMeetingTimeStillAvailable).toBe(true)
    goTo(slot.endTime)
    expect(store.isMeetingTimeStillAvailable).toBe(false)
  })

  // Refused are plain http, a script address and an address on the application's own origin.
  it.each(['http://room.example/1', 'javascript:alert(1)', `${location.origin}/room`])(
    'has no room at %s',
    async (roomUrl) => {
      const { store, slot } = await book()
      await store.syncUpcomingMeeting()
      expect(store.getUpcomingMeetingRoomUrl).toContain('/video-room/')
      // Only the address differs from the slot that was booked, so the undefined result can come
      // from nothing else.
      store.getUpcomingMeeting = { ...slot, roomUrl }
      expect(store.getUpcomingMeetingRoomUrl).toBeUndefined()
    },
  )

  it('ends with the session, also when its answer comes late', async () => {
    const { store } = await book()
    await store.syncUpcomingMeeting()
    store.startVideoVerification()
    // Sent while still signed in and answered after the session has ended. It may also fail, which
    // is why allSettled waits for it.
    const late = store.syncUpcomingMeeting()
    useAuthStore().setLoggedIn(false)
    await Promise.allSettled([late])

    expect(store.getUpcomingMeeting).toBeNull()
    expect(store.availableSlots.size).toBe(0)
    expect(store.isVideoVerificationStarted).toBe(false)
  })
})
