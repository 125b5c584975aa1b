export function roundToTenth(value: number): number {
  return Math.round(10 * value) / 10
}

/** Rounded to one decimal; a share of nothing is 0. */
export function getPercentage(count: number, total: number): number {
  return total ? roundToTenth((100 / total) * count) : 0
}
