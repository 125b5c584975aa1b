import { BetLine } from '@/api'
import type { RunnerKey } from '@/core/bus'
import type { SlipCaption, SlipListItem } from '@/slip'
import { SportlineType, type Market, type Runner, type SportEvent } from '@/sportline/data'

/** What a price button knows of its market. A whole market changes with each of its prices, and would redraw them all. */
export type SlipMarket = Pick<Market, 'id' | 'name' | 'hasZeroMargin'>

export interface Offer {
  runner: Runner
  market: SlipMarket
  sportEventId: string
  sportlineType: SportlineType | null | undefined
  slipCaption: SlipCaption
}

export function toSlipMarket({ id, name, hasZeroMargin }: Market): SlipMarket {
  return { id, name, hasZeroMargin }
}

export function buildSlipCaption(sportEvent?: SportEvent | null): SlipCaption {
  if (!sportEvent) return {}
  if (sportEvent.type === SportlineType.Outright) return { eventName: sportEvent.name }
  return { competitors: [sportEvent.competitors.host.name, sportEvent.competitors.guest.name] }
}

export function isSameSlipEntry(one: RunnerKey, other: RunnerKey): boolean {
  return one.event === other.event && one.market === other.market && one.runner === other.runner
}

export function getRunnerKey({ sportEventId, market, runner }: Offer): RunnerKey {
  return { event: Number(sportEventId), market: Number(market.id), runner: Number(runner.id) }
}

function getBetline(type: Offer['sportlineType']): BetLine {
  if (type === SportlineType.Live) return BetLine.LIVE
  if (type === SportlineType.Prematch) return BetLine.PREMATCH
  return type === SportlineType.Outright ? BetLine.OUTRIGHT : BetLine.VSPORTS
}

export function buildSlipListItem(offer: Offer, now: number): SlipListItem {
  const { runner, market } = offer
  return Object.freeze({
    ...offer.slipCaption,
    oddsType: market.name,
    betChoice: runner.name,
    ...getRunnerKey(offer),
    // The customer bets at the price that the button shows; the exact one serves only when that text is no number.
    odds: Number(runner.value) || runner.price,
    betline: getBetline(offer.sportlineType),
    zeroMargin: market.hasZeroMargin,
    ts: now,
  })
}
