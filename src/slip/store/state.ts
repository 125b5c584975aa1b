import {
  SlipTypeId,
  type PendingBet,
  type SaveBetSlipConfigurationRequest,
  type SlipEntry,
  type SlipFreeBet,
} from '@/api'
import { shallowReactive } from 'vue'
import { SettingsTabs, SlipResultState, TopLevelTabs } from '../enums'
import type { BatchedSlipInfo, BetsInfo, MultiSinglesMetaInfo } from '../records'
import { DEFAULT_SINGLE_CODE } from '../rules/slipType'
import { StakeInputErrorKind } from '../rules/stakeText'
import type { SlipEntryId } from '../slipEntryId'

/** Lists and maps in here are replaced whole, never changed in place. */
export class SlipState {
  // The runners

  /** The server's last answer, with what the line and the customer have changed since. */
  batchedSlipInfo: BatchedSlipInfo | null = null
  /** Runners that were tapped and wait for the server's first answer. */
  slipEntryCache: readonly SlipEntry[] = []
  betsInfo: BetsInfo = new Map()
  /** The last answer spoke of other runners than the slip holds. */
  incorrectSyncState = false
  /** The customer has changed the bet, and its odds and limits are still those from before. */
  isSlipInfoOutdated = false
  /** The server is being asked about a change that the customer made. */
  isSyncing = false
  /** The slip's list is being scrolled and must hold still. */
  isSlipUpdatesLocked = false
  /** Changed odds or markets are being accepted. */
  isPendingChanges = false
  restoringSlipFromLS = false

  // The type of bet

  betMode: SlipTypeId = SlipTypeId.SINGLE
  betModeWasManuallyChanged = false
  singleSlipTypeCode = DEFAULT_SINGLE_CODE
  selectedSystemValue: string | null = null
  /** The server has refused to combine these runners. */
  itemsAreNotAvailableForCombi = false

  // Stakes

  stakeInputValue = '0'
  /** The slip has set the stake, not the customer: the next key replaces it. */
  stakeValueIsPredefined = true
  selectedFastMoneyValue: number | null = null
  summaryInputFocused = false
  multiSinglesMetaInfo: MultiSinglesMetaInfo = new Map()
  /** A guest's choice; a customer's is kept by the server. */
  localSameStakeForSingles = false

  freeBets: ReadonlyMap<string, SlipFreeBet> = new Map()
  selectedFreeBetId = ''
  freeBetSwitchChecked = false

  /** What the customer has chosen last, until it is saved: a record that is loaded meanwhile may be older. */
  unsavedSettings: SaveBetSlipConfigurationRequest | null = null
  standardBetAmountValue = ''
  standardBetInputErrorKind = StakeInputErrorKind.NONE
  standardBetAmountIsSaved = false

  // Placing

  resultState = SlipResultState.INITIAL
  /** The error is no refusal: the bet may have got through. */
  isOutcomeUnknown = false
  placeBetErrorText = ''
  limitsExceeded = false
  totalEntriesInSlip = 0
  totalBetsAccepted = 0
  /** The runners of the last placement that no accepted bet covers. */
  slipUnsettledSingles: readonly SlipEntryId[] | null = null

  // Unsettled bets

  pendingBets: readonly PendingBet[] = []
  pendingBetsLoaded = false
  /** Why the last load brought no list; nothing while one is under way. */
  pendingBetsFailure: unknown = undefined
  pendingBetsLoadMore = false
  cashoutInProgress = false

  // The panel

  isHidden = true
  isLeaveEnterAnimationPlaying = false
  fullHeight = false
  activeTopTabId = TopLevelTabs.SLIP
  showSlipSettings = false
  activeSettingsTabId = SettingsTabs.COMMON_SETTINGS
  clearBetListWarnVisible = false
  /** The slip is emptied once it has slid out of sight. */
  clearBetListScheduled = false
}

export function createSlipState(): SlipState {
  return shallowReactive(new SlipState())
}
