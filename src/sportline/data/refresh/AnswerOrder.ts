/** Loads of one thing may overlap. What an earlier one brings must not replace what a later one has brought. */
export class AnswerOrder {
  private started = 0
  private settled = 0

  /** Gives nothing when a later request has ended first; then the failure of this one does not count either. */
  async newestOnly<Answer extends object | null>(request: Promise<Answer>): Promise<Answer | undefined> {
    const number = ++this.started
    const [outcome] = await Promise.allSettled([request])
    if (number < this.settled) return undefined
    this.settled = number
    if (outcome.status === 'rejected') throw outcome.reason
    return outcome.value
  }

  /** Nothing that is under way counts any more. */
  dropAll(): void {
    this.settled = ++this.started
  }
}
