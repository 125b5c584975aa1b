/*
 * Builds a selection of the slip and a placed bet with plausible defaults. The given changes are
 * spread last, so they win over each default, but nothing is derived from them: a new `odd` leaves
 * `currentOdds` at 7.6. Market and runner are fixed at 1, so rows need different event numbers to
 * get different ids.
 */
import { SlipTypeId } from '@/api'
import { OddChangeVariant, SlipEntryDisplayStatus } from '../../enums'
import type { MyBetView, SlipEventView } from '../../records'
import { getSlipEntryId } from '../../slipEntryId'

/** A selection of the event with this number, for tests and stories. */
export const slipRow = (event: number, changes: Partial<SlipEventView> = {}): SlipEventView => ({
  id: getSlipEntryId({ event, market: 1, runner: 1 }),
  competitors: ['Орбита', 'Северный ветер'],
  oddsType: 'Исход матча',
  betChoice: 'Северный ветер',
  odd: '7.60',
  originalOdd: '',
  oddChangeVariant: OddChangeVariant.NONE,
  status: SlipEntryDisplayStatus.DEFAULT,
  zeroMargin: false,
  isLive: false,
  bankerActive: false,
  bankerDisabled: false,
  showStakeInput: false,
  showAcceptButton: false,
  currencySymbol: '₽',
  betValue: '',
  stakeInputError: '',
  minStake: 20,
  maxStake: 1000,
  maxAvailableBet: 1000,
  marketStatus: null,
  initialOdds: 7.6,
  currentOdds: 7.6,
  ...changes,
})

/**
 * The details URL follows the `id` argument, not an `id` given in the changes.
 */
export const placedBet = (id: number, changes: Partial<MyBetView> = {}) => ({
  id,
  betMode: SlipTypeId.SINGLE,
  competitors: ['Орбита', 'Северный ветер'] as const,
  itemsQuantity: 1,
  odd: '2.15',
  oddsType: 'Исход матча',
  betChoice: 'Орбита',
  betValue: '500 ₽',
  cashOutAvailable: true,
  isLive: false,
  currency: 'RUB',
  eventDate: '02.05.2026 18:40',
  betDetailsUrl: `#/bets/${id}`,
  ...changes,
})
