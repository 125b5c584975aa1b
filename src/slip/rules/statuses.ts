/*
 * Reduces the facts about a slip to one summary status, one main button mode and whether that
 * button is disabled. Both choices are ordered tables of condition and result in which the first
 * condition that holds wins, so moving a row changes the outcome whenever two facts coincide. The
 * disabled state is derived from the chosen mode, and nothing here keeps state.
 */
import { SlipMainButtonMode as Mode, SlipResultState, SlipSummaryStatus as Status } from '../enums'

/** What summary and main button go by. Several of these can hold at once; the order of the tests decides. */
export interface SlipFacts {
  resultState: SlipResultState
  isBetModeMatchesSlipTypes: boolean
  isPendingChanges: boolean
  isSyncInProgress: boolean
  hasLimitError: boolean
  marketsChanged: boolean
  pricesChanged: boolean
  notEnoughBalance: boolean
  stakeBelowMinimum: boolean
  stakeAboveMaximum: boolean
  hasFreeBet: boolean
  awaitsFreeBetChoice: boolean
  /** Several singles, and none of them with a stake that could be sent. */
  hasNothingToPlace: boolean
  isLoggedIn: boolean
  identificationRequired: boolean
}

/**
 * Every condition is already evaluated when the table is built; only their order matters here.
 * Undefined means that none held, and the callers supply the default.
 */
function firstThatHolds<Value>(tests: readonly (readonly [boolean, Value])[]): Value | undefined {
  return tests.find(([holds]) => holds)?.[1]
}

export function isBeingPlaced(state: SlipResultState): boolean {
  return state === SlipResultState.PENDING || state === SlipResultState.WAIT_FOR_RETRY
}

export function getSummaryStatus(slip: SlipFacts): Status {
  // Narrower rows must stay above the wider ones they overlap: markets and prices together before
  // either alone, and the free bet row before the plain range rows, which would otherwise hide it.
  const status = firstThatHolds([
    [slip.resultState === SlipResultState.ERROR || slip.resultState === SlipResultState.SUCCESS, Status.DONE],
    [slip.resultState === SlipResultState.PENDING, Status.WAITING],
    [slip.hasLimitError, Status.LIMIT],
    [slip.marketsChanged && slip.pricesChanged, Status.CHANGED_PRICES_AND_MARKETS],
    [slip.marketsChanged, Status.MARKETS_CHANGED],
    [slip.pricesChanged, Status.PRICES_CHANGED],
    [slip.notEnoughBalance, Status.NOT_ENOUGH_BALANCE],
    [slip.hasFreeBet && (slip.stakeBelowMinimum || slip.stakeAboveMaximum), Status.UNABLE_TO_APPLY_FREEBET],
    [slip.stakeBelowMinimum, Status.BELOW_MINIMUM],
    [slip.stakeAboveMaximum, Status.ABOVE_MAXIMUM],
  ])
  return status ?? Status.DEFAULT
}

export function getMainButtonMode(slip: SlipFacts): Mode {
  const isOutOfRange = slip.stakeBelowMinimum || slip.stakeAboveMaximum
  // The range is tested before the login, so a guest with a stake below the minimum gets
  // INCORRECT_RANGE and sees NOT_LOGGED_IN only once the stake fits.
  const mode = firstThatHolds([
    [slip.resultState === SlipResultState.ERROR, Mode.PLACE_BET_ERROR],
    [isBeingPlaced(slip.resultState), Mode.PENDING_PLACE_BET],
    [slip.resultState === SlipResultState.SUCCESS, Mode.BET_SUCCESSFULLY_PLACED],
    [!slip.isBetModeMatchesSlipTypes, Mode.NOT_ENOUGH_EVENTS],
    [slip.isPendingChanges, Mode.PENDING_CHANGES],
    [slip.marketsChanged || slip.pricesChanged, Mode.MUST_ACCEPT_CHANGES],
    [slip.notEnoughBalance, Mode.NOT_ENOUGH_BALANCE],
    [isOutOfRange && slip.hasFreeBet, Mode.UNABLE_TO_APPLY_FREEBET],
    [isOutOfRange, Mode.INCORRECT_RANGE],
    [!slip.isLoggedIn, Mode.NOT_LOGGED_IN],
    [slip.identificationRequired, Mode.IDENTIFICATION_REQUIRED],
  ])
  return mode ?? Mode.READY_TO_PLACE_BET
}

export function isMainButtonDisabled(slip: SlipFacts): boolean {
  const mode = getMainButtonMode(slip)
  if (mode === Mode.READY_TO_PLACE_BET)
    return slip.isSyncInProgress || slip.awaitsFreeBetChoice || slip.hasNothingToPlace
  // Accepting changes waits only for a running sync; a pending free bet choice or a lack of stakes
  // blocks placing, not accepting.
  if (mode === Mode.MUST_ACCEPT_CHANGES) return slip.isSyncInProgress
  return mode === Mode.UNABLE_TO_APPLY_FREEBET
}
