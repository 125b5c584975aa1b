/** Refreshes do not wait for each other, so an old answer can come behind a newer one, or behind a change of the page. */
export class RequestOrder {
  private begun = 0
  private oldestThatCounts = 0

  /** Call the result when the request has ended: it says whether its outcome still counts. */
  begin(): () => boolean {
    const number = this.begun++
    return () => {
      if (number < this.oldestThatCounts) return false
      this.oldestThatCounts = number
      return true
    }
  }

  dropAll(): void {
    this.oldestThatCounts = this.begun
  }
}
