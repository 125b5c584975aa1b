import type { GetUpcomingMeetingData } from '@/api'
import { DateInputFormat, DateTime } from '@/core/utils/date'

export type MeetingSlot = NonNullable<GetUpcomingMeetingData['meetingSlot']>

export interface MeetingSlotOfDay extends MeetingSlot {
  /** "hh:mm" in the phone's time zone, like the end. */
  start: string
  end: string
}

/** By the local day of their start, "yyyy-MM-dd"; days and slots keep the server's order. */
export type SlotsByDay = ReadonlyMap<string, readonly MeetingSlotOfDay[]>

const dayLength = 86_400_000
const weekdays = ['SUNDAY', 'MONDAY', 'TUESDAY', 'WEDNESDAY', 'THURSDAY', 'FRIDAY', 'SATURDAY']
const dayOf = (moment: number) => new DateTime(moment).toInputDate()

export function groupSlotsByDay(slots: readonly MeetingSlot[]): SlotsByDay {
  const days = new Map<string, MeetingSlotOfDay[]>()
  for (const slot of slots) {
    const day = dayOf(slot.startTime)
    const times = { start: new DateTime(slot.startTime).toTime(), end: new DateTime(slot.endTime).toTime() }
    days.set(day, [...(days.get(day) ?? []), { ...slot, ...times }])
  }
  return days
}

/** The translation key of a day's tab, and its date. */
export function describeDay(day: string, now: number): { key: string; date: string } {
  // `new Date(day)` would be midnight in UTC, which is still the day before in the west.
  const midnight = new DateTime(day, DateInputFormat.inputDate)
  let name = weekdays[new Date(midnight.timestamp).getDay()]
  if (day === dayOf(now)) name = 'TODAY'
  else if (day === dayOf(now + dayLength)) name = 'TOMORROW'
  return { key: `DUV2_VERIFICATION_DAY_${name}`, date: midnight.toDate() }
}
