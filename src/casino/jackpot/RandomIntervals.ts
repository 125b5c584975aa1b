import random from 'lodash-es/random'
import round from 'lodash-es/round'

/** The moments of one cycle at which an amount takes a step, as its progress from 0 to 1. */
export class RandomIntervals {
  readonly intervals = [0]

  /** The bounds of the gap between two steps and the length of the cycle, in milliseconds. */
  constructor(min: number, max: number, duration: number) {
    if (max <= 0) return
    for (let elapsed = 0; elapsed + max < duration;) {
      elapsed += random(min, max)
      this.intervals.push(round(elapsed / duration, 2))
    }
  }

  /** The last step that the progress has reached. */
  query(progress: number): number {
    return this.intervals.filter((point) => point <= progress).at(-1) ?? 1
  }
}
