/*
 * Draws one kick-off in two components and moves the process between time zones through the `TZ`
 * variable. The visibility event stands for the customer's return; on it the time zone store reads
 * the offset again, and the texts must follow.
 */
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { sportEventOf } from '@/sportline/data/testing/records'
import { outrightEventResponse } from '@/sportline/data/testing/responses'
import { afterEach, expect, it, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { mountOnPage } from '../testing/mountOnPage'
import SportEventsOutrightListItem from './blocks/SportEventsOutrightListItem.vue'
import KickoffCountdown from './live/KickoffCountdown.vue'

afterEach(() => vi.unstubAllEnvs())

it('writes kick-offs anew for whoever returns in another time zone, also on a page out of sight', async () => {
  // Months count from 0, so 5 is June. 18:00 UTC is 21:00 in Moscow (+3), 04:00 of the next day in
  // Vladivostok (+10) and 19:00 in London on summer time (+1).
  const kickoff = Date.UTC(2030, 5, 15, 18)
  const sportEventElement = { sportEvent: sportEventOf(outrightEventResponse({ kickoff })) }
  vi.stubEnv('TZ', 'Europe/Moscow')
  const { texts, isShown, redrawn } = mountOnPage(() => [
    h(KickoffCountdown, { kickoff, isStatic: true }),
    h(SportEventsOutrightListItem, { sportEventElement }),
  ])
  const times = () => texts('[class$=__date], [class$=__time]')
  async function comeBack() {
    useEventsBus().emit(AppBusEvent.WINDOW_VISIBILITY_CHANGED, { isVisible: true })
    await nextTick()
  }
  expect(times()).toEqual(['15.06', '21:00', '15.06', '21:00'])

  vi.stubEnv('TZ', 'Asia/Vladivostok')
  await comeBack()
  expect(times()).toEqual(['16.06', '04:00', '16.06', '04:00'])

  // Emptied first, as the change of zone has drawn anew. The same offset written again triggers
  // nothing.
  redrawn.length = 0
  await comeBack()
  expect(redrawn).toEqual([])

  isShown.value = false
  await nextTick()
  vi.stubEnv('TZ', 'Europe/London')
  await comeBack()
  isShown.value = true
  await nextTick()
  expect(times()).toEqual(['15.06', '19:00', '15.06', '19:00'])
})
