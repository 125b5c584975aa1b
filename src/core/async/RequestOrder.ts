/** Loads of one thing may overlap. What an earlier one brings must not replace what a later one has brought. */
export class RequestOrder {
  private begun = 0
  private oldestThatCounts = 0

  /**
   * Call the result when the request has ended: it says whether the outcome still counts, and if so, those of earlier
   * requests no longer do. So refreshes that are slower than their interval still show something.
   */
  begin(): () => boolean {
    const number = this.begun++
    return () => {
      if (number < this.oldestThatCounts) return false
      this.oldestThatCounts = number
      return true
    }
  }

  /** For a request that asks for something else than those before it: they stop counting at once. */
  supersede(): () => boolean {
    this.dropAll()
    return this.begin()
  }

  /** Gives nothing when a later request has ended first; then the failure of this one does not count either. */
  async newestOnly<Answer extends object | null>(request: Promise<Answer>): Promise<Answer | undefined> {
    const counts = this.begin()
    const [outcome] = await Promise.allSettled([request])
    if (!counts()) return undefined
    if (outcome.status === 'rejected') throw outcome.reason
    return outcome.value
  }

  /** Nothing that is under way counts any more. */
  dropAll(): void {
    this.oldestThatCounts = this.begun
  }
}
