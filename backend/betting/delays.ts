const abandonedAfter = 60_000

/** Makes a request wait before it is judged, since whoever is at the match knows of a goal before the line does. */
export class Delays {
  private readonly readyAt = new Map<string, number>()

  constructor(private readonly now: () => number) {}

  /** How long the request must still wait. The first call begins the wait; after 0 the next one begins another. */
  remaining(key: string, milliseconds: number): number {
    const now = this.now()
    for (const [other, time] of this.readyAt) if (time < now - abandonedAfter) this.readyAt.delete(other)
    const readyAt = this.readyAt.get(key) ?? now + milliseconds
    if (readyAt > now) this.readyAt.set(key, readyAt)
    else this.readyAt.delete(key)
    return Math.max(0, Math.ceil(readyAt - now))
  }
}
