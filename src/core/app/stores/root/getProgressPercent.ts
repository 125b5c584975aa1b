/** How far a value has come between two ends, as a share of 100. It is not rounded. */
export function getProgressPercent(value: number, maximum = 100, minimum = 0): number {
  const way = maximum - minimum
  if (way <= 0 || value <= minimum) return 0
  return Math.min(100, (100 / way) * (value - minimum))
}
