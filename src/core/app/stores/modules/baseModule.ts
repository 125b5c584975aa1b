/*
 * Supplies the parts that a store module extends to reload its data at an interval and on bus
 * events. `$init` writes the configured interval into the state, then subscribes to the events and
 * starts the timer. Each wait takes its length from the `$interval` getter, which a module may
 * override, and timer and events both end in `syncState`.
 */
import { AppBusEvent } from '@/core/bus'
import { onScopeDispose } from 'vue'
import { defaultInterval, intervalOfModule } from './intervals'
import { Actions, Getters, Mutations } from './moduleClasses'
import { useModuleTimersStore } from './moduleTimers.store'
import { refreshOnEvents } from './refreshOnEvents'
import { RefreshTimer } from './refreshTimer'
import type { RootStore } from './rootStore'

/** `$id`, `$loading` and `$errors` are free for the feature. */
export class BaseModuleState {
  /** Milliseconds between two refreshes. */
  $interval = defaultInterval
  $id = ''
  $created = Date.now()
  $loading = false
  $errors: unknown[] = []
}

export class BaseModuleGetters<State extends BaseModuleState = BaseModuleState> extends Getters<State> {
  get $id(): string {
    return this.state.$id
  }

  get $interval(): number {
    // A 0 in the state becomes 60,000 here, so setting the interval to 0 does not stop a module.
    return this.state.$interval || defaultInterval
  }
}

export class BaseModuleMutations<State extends BaseModuleState = BaseModuleState> extends Mutations<State> {
  update(partial: Partial<State>): void {
    Object.assign(this.state, partial)
  }

  $setInterval(milliseconds: number): void {
    this.state.$interval = milliseconds
  }
}

/** A module overrides `syncState` to reload its data; timer and events are then taken care of. */
export class BaseModuleActions<
  State extends BaseModuleState = BaseModuleState,
  ModuleGetters extends BaseModuleGetters<State> = BaseModuleGetters<State>,
  ModuleMutations extends BaseModuleMutations<State> = BaseModuleMutations<State>,
> extends Actions<State, ModuleGetters, ModuleMutations> {
  protected readonly promise: Promise<void> = Promise.resolve()
  /**
   * Arrow functions, because `getters` is given only after the constructor has run. They also pick
   * up an overriding `syncState` and the interval of the moment.
   */
  protected readonly timeout = new RefreshTimer(
    (silent) => this.syncState(silent),
    () => this.getters.$interval,
  )

  /** Silent: requests do not trouble the customer with their failures. */
  async syncState(_silent?: boolean): Promise<void> {
    await this.promise
  }

  onError(error: Error): void {
    console.error(error.message)
  }

  $updateInterval(milliseconds: number): void {
    this.mutations.$setInterval(milliseconds)
    // Without a new start, a wait already under way would still last for the old interval.
    this.startAutoUpdate()
  }

  override $init(store: RootStore): void {
    const { name } = this.module
    if (name) this.mutations.$setInterval(intervalOfModule(useModuleTimersStore(), name))
    this.startListeners()
    this.startAutoUpdate()
    // With `true`, Vue does not warn when there is no active scope.
    onScopeDispose(() => this.stopAutoUpdate(), true)
    super.$init(store)
  }

  startAutoUpdate(): void {
    this.timeout.start()
  }

  stopAutoUpdate(): void {
    this.timeout.stop()
  }

  startListeners(): void {
    refreshOnEvents([AppBusEvent.SYNC_STORE_STATE, AppBusEvent.USER_LOGIN, AppBusEvent.USER_LOGOUT], (silent) =>
      this.syncState(silent),
    )
  }
}
