import { objectKeys } from '@/core/async'

export interface SyncOptions {
  silent?: boolean | undefined
}

/** A loader. It records its own success, with `update` or `updateGroup`. The group is a sport family or a region id. */
export type SyncAction<Options> = (options: Partial<Options>, group?: string) => unknown

type OneOrMany<Item extends string> = Item | readonly Item[]

interface Run<Name> {
  name: Name
  group: string | undefined
  done: Promise<unknown>
}

const toList = <Item extends string>(items: OneOrMany<Item>) => (typeof items === 'string' ? [items] : items)

/** A time in the future counts as elapsed: the phone's clock was set back, and the wait could last for hours. */
function isElapsed(time: number, interval: number): boolean {
  const age = Date.now() - time
  return age > interval || age < 0
}

/** The loaders of one store with the times of their last success, so that only stale data is loaded. */
export class LastUpdateTracker<Name extends string = string, Options extends SyncOptions = SyncOptions> {
  readonly syncActionsNames: readonly Name[]
  private readonly times = new Map<Name, number>()
  private readonly groupTimes = new Map<Name, Map<string, number>>()
  /** The runs that a call may join, the latest first. */
  private runs: Run<Name>[] = []

  constructor(private readonly actions: Partial<Record<Name, SyncAction<Options>>> = {}) {
    this.syncActionsNames = objectKeys(actions)
    this.invalidate()
  }

  update(names: OneOrMany<Name> = this.syncActionsNames): void {
    for (const name of toList(names)) this.times.set(name, Date.now())
  }

  /** Makes actions due at once. What is under way was asked for too early, so nobody joins it any more. */
  invalidate(names: OneOrMany<Name> = this.syncActionsNames): void {
    for (const name of toList(names)) {
      this.times.set(name, 0)
      this.runs = this.runs.filter((run) => run.name !== name)
    }
  }

  updateGroup(name: Name, groups: OneOrMany<string>): void {
    const times = this.groupTimes.get(name) ?? new Map<string, number>()
    for (const group of toList(groups)) times.set(group, Date.now())
    this.groupTimes.set(name, times)
  }

  isIntervalElapsed(name: Name, interval: number): boolean {
    const time = this.times.get(name)
    return time !== undefined && isElapsed(time, interval)
  }

  isGroupTimerMoreThen(name: Name, group: string, interval: number): boolean {
    const time = this.groupTimes.get(name)?.get(group)
    return time === undefined || isElapsed(time, interval)
  }

  /** Runs the action when it is due, or joins its run that is under way; says whether it was due. */
  async callSyncAction(name: Name, interval: number, options: Partial<Options> = {}): Promise<boolean> {
    if (!this.isIntervalElapsed(name, interval)) return false
    await this.joinOrRun(name, undefined, options)
    return true
  }

  async callGroupSyncAction(
    name: Name,
    group: string,
    interval: number,
    options: Partial<Options> = {},
  ): Promise<boolean> {
    if (!this.isGroupTimerMoreThen(name, group, interval)) return false
    await this.joinOrRun(name, group, options)
    return true
  }

  forceCallSyncAction(name: Name, options: Partial<Options> = {}): Promise<void> {
    return this.run(name, undefined, options)
  }

  forceCallGroupSyncAction(name: Name, group: string, options: Partial<Options> = {}): Promise<void> {
    return this.run(name, group, options)
  }

  private joinOrRun(name: Name, group: string | undefined, options: Partial<Options>): Promise<unknown> {
    return this.runs.find((run) => run.name === name && run.group === group)?.done ?? this.run(name, group, options)
  }

  private async run(name: Name, group: string | undefined, options: Partial<Options>): Promise<void> {
    const run = { name, group, done: Promise.resolve(this.actions[name]?.(options, group)) }
    this.runs.unshift(run)
    try {
      await run.done
    } finally {
      this.runs = this.runs.filter((other) => other !== run)
    }
  }
}
