/** How far a value has come from the minimum to the maximum, in percent from 0 to 100. It is not rounded. */
export function getProgressPercent(value: number, maximum = 100, minimum = 0): number {
  const way = maximum - minimum
  if (way <= 0 || value <= minimum) return 0
  return Math.min(100, (100 / way) * (value - minimum))
}
