import { shallowRef, type ShallowRef } from 'vue'

/** Whoever holds an entry sees every later record in it, and null when it is dropped. */
export type CacheEntry<Held> = Readonly<ShallowRef<Readonly<Held> | null>>

const lifetime = 3_600_000

interface Slot<Held> {
  readonly key: string
  readonly entry: ShallowRef<Readonly<Held> | null>
  /** Absent while no answer has brought the record. */
  lastSeen: number | undefined
}

/** The latest records of one kind, each for an hour after an answer last brought it. */
export class RecordCache<Held> {
  private readonly slots = new Map<string, Slot<Held>>()

  constructor(private readonly prefix: string) {}

  /** An entry that is asked for too early is empty, and is filled by the answer that brings its record. */
  get(id: string | number): CacheEntry<Held> {
    return this.slotOf(String(id)).entry
  }

  getByKey(key: string): CacheEntry<Held> {
    return this.get(key.replace(`${this.prefix}_`, ''))
  }

  /** Marks the id as seen and gives its key. The held record stays unless it is outdated, so its readers rest. */
  put(id: string, now: number, record: Held, isOutdated: (held: Readonly<Held>) => boolean): string {
    const slot = this.slotOf(id)
    const { entry } = slot
    if (!entry.value || isOutdated(entry.value)) entry.value = Object.freeze(record)
    slot.lastSeen = now
    return slot.key
  }

  dropStale(now: number): void {
    this.slots.forEach(({ entry, lastSeen = now }, id) => {
      if (now - lastSeen <= lifetime) return
      entry.value = null
      this.slots.delete(id)
    })
  }

  private slotOf(id: string): Slot<Held> {
    const slot = this.slots.get(id) ?? { key: `${this.prefix}_${id}`, entry: shallowRef(null), lastSeen: undefined }
    this.slots.set(id, slot)
    return slot
  }
}
