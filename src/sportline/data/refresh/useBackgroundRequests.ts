import { computed, shallowRef, type Ref } from 'vue'
import type { LastUpdateTracker, SyncOptions } from './LastUpdateTracker'

export interface SweepParameters<Name extends string = string> extends SyncOptions {
  /** Also loads what is still fresh. */
  force?: boolean | undefined
  /** The actions that load only this sport or region. */
  groups?: Partial<Record<Name, string | undefined>> | undefined
}

/** Options for single actions; they win over those of the sweep. */
export type SyncActionsOptions<Name extends string, Options> = Partial<Record<Name, Partial<Options>>>

export interface BackgroundRequestsOptions<Name extends string, Options extends SyncOptions> {
  lastUpdate: LastUpdateTracker<Name, Options>
  /** In milliseconds. */
  updateInterval: Readonly<Ref<number>>
  onEnableChanged?: (isEnabled: boolean) => void
}

/**
 * The refresh cycle of a store: the first load, the periodic step, and the switch that follows its page. Only the page
 * switches it on: a load that was begun for a page that never opened must not go on under the others.
 */
export function useBackgroundRequests<Name extends string, Options extends SyncOptions>({
  lastUpdate,
  updateInterval,
  onEnableChanged,
}: BackgroundRequestsOptions<Name, Options>) {
  type Parameters = SweepParameters<Name>
  type OwnOptions = SyncActionsOptions<Name, Options>

  const isEnabled = shallowRef(false)

  function call(name: Name, { silent, force, groups }: Parameters, own?: Partial<Options>): Promise<unknown> {
    const options = { silent, ...own } as Partial<Options>
    const group = groups?.[name]
    if (group) {
      return force
        ? lastUpdate.forceCallGroupSyncAction(name, group, options)
        : lastUpdate.callGroupSyncAction(name, group, updateInterval.value, options)
    }
    return force
      ? lastUpdate.forceCallSyncAction(name, options)
      : lastUpdate.callSyncAction(name, updateInterval.value, options)
  }

  /** Runs the actions side by side and never fails. */
  async function syncBackgroundRequests(parameters: Parameters = {}, own?: OwnOptions): Promise<void> {
    const outcomes = await Promise.allSettled(
      lastUpdate.syncActionsNames.map((name) => call(name, parameters, own?.[name])),
    )
    for (const outcome of outcomes) {
      // Left unhandled on purpose: the application's handler of such failures reports it.
      if (outcome.status === 'rejected') void Promise.reject(outcome.reason)
    }
  }

  async function initialRequests(own?: OwnOptions): Promise<void> {
    await syncBackgroundRequests({ silent: true, force: true }, own)
  }

  async function syncState(parameters: Parameters = {}, own?: OwnOptions): Promise<void> {
    if (isEnabled.value) await syncBackgroundRequests({ ...parameters, force: true }, own)
  }

  /** Switching on first loads what has gone stale. */
  async function setBackgroundUpdateEnabled(flag: boolean, own?: OwnOptions): Promise<void> {
    isEnabled.value = flag
    if (flag) await syncBackgroundRequests({ silent: true }, own)
    // Switched off again during that load, "on" would be the last word that the listener hears.
    if (isEnabled.value === flag) onEnableChanged?.(flag)
  }

  return {
    isBackgroundUpdateEnabled: computed(() => isEnabled.value),
    syncBackgroundRequests,
    initialRequests,
    syncState,
    setBackgroundUpdateEnabled,
  }
}
