import type { BetLine, SlipEntry, SlipEntryStatus, SlipInfo, SlipTypeId } from '@/api'
import type { RunnerKey } from '@/core/bus'
import type { OddChangeVariant, SlipEntryDisplayStatus, SlipModalWarningType } from './enums'
import type { SlipKeyboardAction } from './rules/stakeText'
import type { SlipEntryId } from './slipEntryId'

declare module '@/core/bus/payloads' {
  interface OwnedTypes {
    SlipListItem: SlipListItem
    SlipModalWarningType: SlipModalWarningType
  }
}

export type CompetitorsTuple = readonly [host: string, guest: string]

/** What a selection is called in the slip: a match by its competitors, an outright by its name. */
export interface SlipCaption {
  readonly competitors?: CompetitorsTuple | undefined
  readonly eventName?: string | undefined
}

/** A selection as a tap on a price hands it to the slip. */
export interface SlipListItem extends SlipCaption, Readonly<RunnerKey> {
  /** The market's name. */
  readonly oddsType: string
  /** The runner's name. */
  readonly betChoice: string
  readonly odds: number
  readonly betline: BetLine
  readonly zeroMargin: boolean
  /** When the item was built, in milliseconds. */
  readonly ts: number
}

/**
 * The server's view of the slip. Several singles are one group each; anything else is one group with all runners. The
 * first group carries the slip's status, limits, type and freebets.
 */
export interface BatchedSlipInfo {
  readonly slipEntries: readonly SlipInfo[]
}

/** What the slip knows of a runner and the server does not send back. */
export interface SlipBetInfo extends SlipCaption {
  readonly oddsType?: string | undefined
  readonly betChoice?: string | undefined
  /** The odds that the customer took, or accepted last. */
  readonly originalOdds?: number | undefined
}

/** The stake of one of several singles. */
export interface MultiSinglesStakeInfo {
  /** As typed; empty while the field waits for its first key. */
  readonly stakeValue: string
  readonly minStake?: number | null | undefined
  readonly maxStake?: number | null | undefined
  /** The fast stake that set it. */
  readonly selectedFastBetValue?: number | null | undefined
  /** Until then the stake follows the standard bet or the minimum. */
  readonly stakeWasEdited?: boolean | undefined
  /** The next focus or key replaces the stake instead of extending it. */
  readonly clearValueOnFocus?: boolean | undefined
  /** The allowed range, while the stake lies outside it. */
  readonly error?: string | undefined
  /** The one single that is marked when all together cost more than the balance. */
  readonly stakeOverBalance?: boolean | undefined
}

export type BetsInfo = ReadonlyMap<SlipEntryId, SlipBetInfo>
export type MultiSinglesMetaInfo = ReadonlyMap<SlipEntryId, MultiSinglesStakeInfo>

export interface MultisingleInputPayload {
  id: SlipEntryId
  /** The new stake text, or the amount of a fast stake. */
  value: string | number
  isFastBetValue?: boolean | undefined
}

export interface SinglesKeyBoardInputPayload {
  id: SlipEntryId
  action: SlipKeyboardAction
  /** The digit of a NUMBER press. */
  value?: string
}

/** A runner of the slip with everything that is known of it. */
export interface CombinedEntryInfo extends SlipEntry, SlipBetInfo {
  id: SlipEntryId
  metaInfo: MultiSinglesStakeInfo | undefined
  /** Its odds have not changed in a way that the customer wants to be asked about. */
  matchedPriceChangePolicy: boolean
  oddChangeVariant: OddChangeVariant
}

/** One row of the slip. */
export interface SlipEventView extends SlipCaption {
  id: SlipEntryId
  zeroMargin: boolean
  odd: string
  oddChangeVariant: OddChangeVariant
  oddsType: string
  betChoice: string
  bankerActive: boolean
  bankerDisabled: boolean
  status: SlipEntryDisplayStatus
  /** Set only where live and other runners are mixed. */
  isLive: boolean
  showStakeInput: boolean
  currencySymbol: string
  /** The single's own stake, as typed. */
  betValue: string
  stakeInputError: string
  minStake: number
  maxStake: number | undefined
  /** The highest stake that the balance leaves for this single. */
  maxAvailableBet: number
  showAcceptButton: boolean
  /** The odds that the customer took, while the present ones wait to be accepted; else empty. */
  originalOdd: string
  marketStatus: SlipEntryStatus | null
  initialOdds: number | undefined
  currentOdds: number
}

/** One row of the tab with the unsettled bets. */
export interface MyBetView extends SlipCaption {
  id: number
  betMode: SlipTypeId
  itemsQuantity: number
  odd: string
  /** The market of a single; empty for a combined bet. */
  oddsType: string
  betChoice: string
  /** The stake, written as money. */
  betValue: string
  cashOutAvailable: boolean
  isLive: boolean
  currency: string
  eventDate: string | undefined
}

export interface FreeBetOption {
  label: string
  /** The freebet's id. */
  value: string
  /** Written as money. */
  freeBetAmount: string
}

export interface SystemOption {
  /** The system's slip type code. */
  value: string
  label: string
}
