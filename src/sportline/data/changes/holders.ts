import { AppBusEvent, useEventsBus } from '@/core/bus'
import { convertToBaseError, type AppErrorOptions } from '@/core/errors'
import { SportlineError } from '../records/SportlineParseError'
import type { SportEventResponse } from '../wire/types'
import {
  applyOddsChanges,
  applyStatusChanges,
  hasChangesForResponse,
  mapEvents,
  type HeldResponse,
  type RunnerChange,
  type RunnerOddsChange,
  type RunnerStatusChange,
} from './applyChanges'

export class SportlineApplyOddsChangesError extends SportlineError {
  override name = 'SportlineApplyOddsChangesError'

  constructor(options: AppErrorOptions = {}) {
    super('Unexpected apply odds changes error', { silent: true, ...options })
  }
}

export class SportlineApplyStatusChangesError extends SportlineError {
  override name = 'SportlineApplyStatusChangesError'

  constructor(options: AppErrorOptions = {}) {
    super('Unexpected apply status changes error', { silent: true, ...options })
  }
}

/** Where a store keeps an answer. In a class-style module `this` is its mutations. */
export interface ResponseHolder<Answer extends HeldResponse = HeldResponse, This = unknown> {
  getResponse(this: This): Answer | null | undefined | false
  setResponse(this: This, response: Answer): void
}

interface ChangeKind<Change> {
  apply: (event: SportEventResponse, changes: readonly Change[]) => SportEventResponse
  Failure: new (options: AppErrorOptions) => Error
}

const odds: ChangeKind<RunnerOddsChange> = { apply: applyOddsChanges, Failure: SportlineApplyOddsChangesError }
const status: ChangeKind<RunnerStatusChange> = { apply: applyStatusChanges, Failure: SportlineApplyStatusChangesError }

/** Only the events with a changed runner are replaced; a new stamp on the others would redraw their rows. */
function updateHolder<Answer extends HeldResponse, This, Change extends RunnerChange>(
  holder: ResponseHolder<Answer, This>,
  receiver: This,
  { apply, Failure }: ChangeKind<Change>,
  changes: readonly Change[],
): void {
  try {
    const held = holder.getResponse.call(receiver)
    if (!held || !hasChangesForResponse(held, changes)) return
    const changed = mapEvents(held, (event) => (hasChangesForResponse(event, changes) ? apply(event, changes) : event))
    Object.freeze(changed)
    holder.setResponse.call(receiver, changed)
  } catch (error) {
    throw new Failure({ originalError: convertToBaseError(error) })
  }
}

export interface SportEventsChangesTarget {
  applyEventsStatusChanges(changes: readonly RunnerStatusChange[]): void
  applyRunnersOddsChanges(changes: readonly RunnerOddsChange[]): void
}

/** For as long as the application runs. What the line announces comes from an answer of its own, and is for the slip. */
export function subscribeToSportEventsChanges(target: SportEventsChangesTarget): void {
  const bus = useEventsBus()
  bus.on(AppBusEvent.SPORT_EVENTS_STATUS_CHANGED, ({ events, source }) => {
    if (source !== 'line') target.applyEventsStatusChanges(events)
  })
  bus.on(AppBusEvent.SPORT_EVENTS_RUNNERS_CHANGED, ({ events, source }) => {
    if (source !== 'line') target.applyRunnersOddsChanges(events)
  })
}

/** Lets the answer of a set-up store follow the prices and locks that the slip finds. Call `onInit` once. */
export function useSportlineEventsChangesListeners<Answer extends HeldResponse>(
  holder: ResponseHolder<Answer>,
): { onInit: () => void } {
  return {
    onInit: () =>
      subscribeToSportEventsChanges({
        applyEventsStatusChanges: (changes) => updateHolder(holder, holder, status, changes),
        applyRunnersOddsChanges: (changes) => updateHolder(holder, holder, odds, changes),
      }),
  }
}

function updateResponsesOn<This, Change extends RunnerChange>(
  kind: ChangeKind<Change>,
  holders: readonly ResponseHolder<HeldResponse, This>[],
) {
  return (
    _prototype: This,
    _name: string,
    descriptor: TypedPropertyDescriptor<(changes: readonly Change[]) => void>,
  ): void => {
    const body = descriptor.value
    descriptor.value = function mutation(this: This, changes) {
      body?.call(this, changes)
      for (const holder of holders) updateHolder(holder, this, kind, changes)
    }
  }
}

/** For the mutation `applyEventsStatusChanges` of a class-style module. */
export function UpdateResponsesOnStatusChanges<This>(holders: readonly ResponseHolder<HeldResponse, This>[]) {
  return updateResponsesOn(status, holders)
}

/** For the mutation `applyRunnersOddsChanges` of a class-style module. */
export function UpdateResponsesOnOddsChanges<This>(holders: readonly ResponseHolder<HeldResponse, This>[]) {
  return updateResponsesOn(odds, holders)
}
