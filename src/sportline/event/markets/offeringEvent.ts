import type { SlipCaption } from '@/slip'
import { SportEventStatus, type SportEventDetails, type SportlineType } from '@/sportline/data'
import { buildSlipCaption } from '@/sportline/screens'

/** What groups and buttons know of their event. The whole event changes with each price, and would redraw them all. */
export interface OfferingEvent {
  id: string
  type: SportlineType
  isSuspended: boolean
  slipCaption: SlipCaption
}

export function toOfferingEvent(event: SportEventDetails): OfferingEvent {
  const isSuspended = event.status !== SportEventStatus.Open
  return { id: event.id, type: event.type, isSuspended, slipCaption: buildSlipCaption(event) }
}
