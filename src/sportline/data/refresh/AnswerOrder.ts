/** Loads of one thing may overlap. What an earlier one brings must not replace what a later one has brought. */
export class AnswerOrder {
  private started = 0
  private settled = 0

  /** Call the result when the load has ended, well or not: it says whether the outcome is the newest. */
  start(): () => boolean {
    const number = ++this.started
    return () => {
      this.settled = Math.max(this.settled, number)
      return this.settled === number
    }
  }

  /** Nothing that is under way counts any more. */
  dropAll(): void {
    this.settled = ++this.started
  }
}
