import type { RunnerKey } from '@/core/bus'

/** Names one runner of the line: its event, market and own number. */
export type SlipEntryId = `${number}**${number}**${number}`

export function getSlipEntryId({ event, market, runner }: RunnerKey): SlipEntryId {
  return `${event}**${market}**${runner}`
}

export function parseSlipEntryId(id: SlipEntryId): RunnerKey {
  const [event = NaN, market = NaN, runner = NaN] = id.split('**').map(Number)
  return { event, market, runner }
}

export function getEventIdOfSlipEntryId(id: SlipEntryId): number {
  return parseSlipEntryId(id).event
}
