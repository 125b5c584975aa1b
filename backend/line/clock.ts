/**
 * The line's own time, in milliseconds. It begins as the world's and keeps pace with it,
 * until it is frozen, stepped or told to run faster.
 */
export class LineClock {
  readonly startedAt: number
  private worldMark: number
  private lineMark: number

  constructor(
    private readonly worldNow: () => number,
    readonly speed: number,
    private frozen: boolean,
  ) {
    this.startedAt = worldNow()
    this.worldMark = this.startedAt
    this.lineMark = this.startedAt
  }

  get isFrozen(): boolean {
    return this.frozen
  }

  now(): number {
    return this.frozen ? this.lineMark : this.lineMark + Math.max(0, this.worldNow() - this.worldMark) * this.speed
  }

  /** When a moment of the line comes, or came, by the world's clock. */
  toWorld(time: number): number {
    return Math.round(this.worldMark + (time - this.lineMark) / this.speed)
  }

  setFrozen(frozen: boolean): void {
    if (frozen === this.frozen) return
    this.lineMark = this.now()
    this.worldMark = this.worldNow()
    this.frozen = frozen
  }

  skip(milliseconds: number): void {
    this.lineMark += milliseconds
  }
}
