/*
 * Connects the betting functions to the API: slips are judged and placed, bets cashed out, and the
 * pending ones listed. Most entries just pass the call on; the code here does the paging of
 * pending bets and turns each into the flat form that the client expects.
 */
import type {
  BatchSlipInfoRequest,
  GetBatchSlipInfoData,
  GetPendingBetsData,
  PendingBet,
  PendingBetsRequest,
} from '@/api'
import type { Area, Call } from '../area.ts'
import type { Bet } from '../betting/bet.ts'
import { cashOut, offerCashOut } from '../betting/cashOut.ts'
import { betControls, betsSection } from '../betting/panel.ts'
import { place } from '../betting/placement.ts'
import { judgeSlip } from '../betting/slipInfo.ts'

export default {
  queries: {
    'betSlip.getBatchSlipInfo': (call: Call<BatchSlipInfoRequest>): GetBatchSlipInfoData => ({
      slipEntries: call.input.slipEntries.map(
        ({ entries, slipType }) => judgeSlip(call, entries, slipType ?? call.input.slipType).info,
      ),
    }),

    'customer.getPendingBets': (call: Call<PendingBetsRequest>): GetPendingBetsData => {
      const { from, count } = call.input
      const bets = call.world.bets.pendingOf(call.customer)
      // The total is counted before the cut, so the client knows how many remain: from 10 with a
      // count of 5 sends the bets 10 to 14.
      return { totalCount: bets.length, bets: bets.slice(from, from + count).map((bet) => toPendingBet(bet, call)) }
    },

    'bet.getOffer': offerCashOut,
  },
  mutations: {
    'betSlip.makeBatchSlip': place,
    'bet.doCashOut': cashOut,
  },
  routes: betControls,
  sections: [betsSection],
} satisfies Area

/** No text is ever null: the slip would refuse the whole list. */
function toPendingBet(bet: Bet, { language, input }: Call<PendingBetsRequest>): PendingBet {
  const { legs, type, systemSize } = bet
  // Only a single bet has one event and market to name; for the other types this stays undefined
  // and the name parts stay empty.
  const single = type === 'SINGLE' ? legs[0] : undefined
  // Two parts are taken for host and guest.
  const isSplit = input.splitEventName && !single?.event.isOutright
  const nameParts = single ? (isSplit ? single.event.nameParts : [single.event.name]) : []
  // Bankers are not counted among the legs that a system chooses from: size 2 with four legs, one
  // of them a banker, gives "2/3".
  return {
    betId: bet.id,
    eventId: legs[0]?.event.id ?? 0,
    eventNameParts: nameParts.map((part) => part[language]),
    oddsType: single?.market.name[language] ?? (type === 'SYSTEM' ? 'system' : 'combi'),
    outcomeSr: legs.map(({ runner }) => runner.name[language]).join(', '),
    combiStatus: systemSize ? `${systemSize}/${legs.filter(({ isBanker }) => !isBanker).length}` : '',
    itemsQuantity: legs.length,
    odds: bet.odds,
    stake: bet.stake,
    acceptDate: bet.acceptedAt,
    freeBetId: bet.freebet?.id ?? null,
    isEnabledForCashout: bet.allowsCashOut,
    isLive: legs.some(({ event }) => event.state === 'live'),
  }
}
