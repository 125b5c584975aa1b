import { shallowRef, type ShallowRef } from 'vue'

/** Whoever holds an entry sees every later record in it, and null when it is dropped. */
export type CacheEntry<Held> = Readonly<ShallowRef<Readonly<Held> | null>>

const lifetime = 3_600_000

/** The latest records of one kind, each for an hour after an answer last brought it. */
export class RecordCache<Held> {
  private readonly entries = new Map<string, ShallowRef<Readonly<Held> | null>>()
  private readonly lastSeen = new Map<string, number>()

  constructor(private readonly prefix: string) {}

  keyOf(id: string | number): string {
    return `${this.prefix}_${id}`
  }

  get(id: string | number): CacheEntry<Held> {
    return this.getByKey(this.keyOf(id))
  }

  /** An entry that is asked for too early is empty, and is filled by the answer that brings its record. */
  getByKey(key: string): CacheEntry<Held> {
    return this.entryOf(key)
  }

  /** Marks the id as seen and gives its key. The held record stays unless it is outdated, so its readers rest. */
  put(id: string, now: number, record: Held, isOutdated: (held: Readonly<Held>) => boolean): string {
    const key = this.keyOf(id)
    const entry = this.entryOf(key)
    if (!entry.value || isOutdated(entry.value)) entry.value = Object.freeze(record)
    this.lastSeen.set(key, now)
    return key
  }

  dropStale(now: number): void {
    for (const [key, seen] of this.lastSeen) {
      if (now - seen <= lifetime) continue
      this.entryOf(key).value = null
      this.entries.delete(key)
      this.lastSeen.delete(key)
    }
  }

  private entryOf(key: string): ShallowRef<Readonly<Held> | null> {
    let entry = this.entries.get(key)
    if (!entry) this.entries.set(key, (entry = shallowRef(null)))
    return entry
  }
}
