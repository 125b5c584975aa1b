/*
 * Carries changed odds or statuses of single runners into an answer that a store holds, be it a
 * list or one event. Nothing is changed in place: `mapEvents` hides which of the two shapes is
 * held, and `applyChanges` builds copies with the new members. `hasChangesForResponse` is the
 * question to ask first, since applying copies events even when no change fits them.
 */
import type { SlipEntryStatus } from '@/api'
import type { RunnerKey } from '@/core/bus'
import { toTwoDecimalsString } from '@/core/utils/text'
import type { GetEventsResponse, RunnerResponse, SportEventResponse } from '../wire/types'

/** Null: the runner is open again. */
export type RunnerMarketStatus = Extract<SlipEntryStatus, 'CLOSED' | 'SUSPENDED' | 'MISSING'> | null

declare module '@/core/bus/payloads' {
  interface OwnedTypes {
    RunnerMarketStatus: RunnerMarketStatus
  }
}

/** Without a runner it concerns the whole market. */
export type RunnerChange = Omit<RunnerKey, 'runner'> & { runner?: number }
export type RunnerStatusChange = RunnerChange & { marketStatus: RunnerMarketStatus }
export type RunnerOddsChange = RunnerChange & { odds: number }

/** What stores hold: a list or one event. */
export type HeldResponse = GetEventsResponse | SportEventResponse

/** An id that is not given matches any. */
export function isChangeForRunner(
  change: RunnerChange,
  { eventId, marketId, runnerId }: { eventId?: number; marketId?: number; runnerId?: number },
): boolean {
  // An id of 0 counts as not given too. A change without a runner fits every runner of its market:
  // { event: 100, market: 10 } fits runners 1, 2 and 3 of market 10, but none of market 11.
  return (
    (!eventId || eventId === change.event) &&
    (!marketId || marketId === change.market) &&
    (change.runner === undefined || !runnerId || runnerId === change.runner)
  )
}

/**
 * A change for a whole market still needs at least one runner to fit, so an event without markets
 * or runners has no changes.
 */
function hasChangesForEvent({ id: eventId, markets = [] }: SportEventResponse, change: RunnerChange): boolean {
  return (
    isChangeForRunner(change, { eventId }) &&
    markets.some(({ id: marketId, runners }) =>
      runners.some(({ id: runnerId }) => isChangeForRunner(change, { marketId, runnerId })),
    )
  )
}

export function hasChangesForResponse(answer?: HeldResponse | null, changes?: readonly RunnerChange[] | null): boolean {
  if (!answer || !changes) return false
  const events = 'events' in answer ? answer.events : [answer]
  return events.some((event) => changes.some((change) => hasChangesForEvent(event, change)))
}

export function mapEvents<Answer extends HeldResponse>(
  answer: Answer,
  map: (event: SportEventResponse) => SportEventResponse,
): Answer {
  // The wider type lets the `in` check tell the two shapes apart, which it can't do on the generic
  // `Answer`.
  const held: HeldResponse = answer
  return ('events' in held ? { ...held, events: held.events.map(map) } : map(held)) as Answer
}

function applyChanges<Answer extends HeldResponse, Change extends RunnerChange>(
  answer: Answer,
  changes: readonly Change[],
  toMembers: (change: Change) => Partial<RunnerResponse>,
): Answer {
  // Every event gets a new object and a new `lastUpdated`, whether or not a change fits it.
  return mapEvents(answer, (event) => ({
    ...event,
    lastUpdated: Date.now(),
    markets: event.markets?.map((market) => ({
      ...market,
      runners: market.runners.map((runner) => {
        const ids = { eventId: event.id, marketId: market.id, runnerId: runner.id }
        // The first fitting change wins, so one for the whole market hides a later one for a
        // single runner.
        const change = changes.find((one) => isChangeForRunner(one, ids))
        return change ? { ...runner, ...toMembers(change) } : runner
      }),
    })),
  }))
}

/** The price text is cut, not rounded: it never promises more than is paid. */
export function applyOddsChanges<Answer extends HeldResponse>(
  answer: Answer,
  changes: readonly RunnerOddsChange[],
): Answer {
  return applyChanges(answer, changes, ({ odds }) => ({ price: odds, priceStr: toTwoDecimalsString(odds) }))
}

export function applyStatusChanges<Answer extends HeldResponse>(
  answer: Answer,
  changes: readonly RunnerStatusChange[],
): Answer {
  // Closed, suspended and missing all become `open: false`; which of them it was is not kept in
  // the answer.
  return applyChanges(answer, changes, ({ marketStatus }) => ({ open: marketStatus === null }))
}
