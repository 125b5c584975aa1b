/** A measure as the User Timing standard writes it; null when it could not be taken. */
export type Measurement = Record<string, unknown> | null

export function markStart(name: string): void {
  performance.mark(`${name}-start`)
}

/** The time since the start mark. Nothing of it stays on the page's timeline, so each mark serves for one measure. */
export function measure(name: string): Measurement {
  const [start, end] = [`${name}-start`, `${name}-end`]
  try {
    performance.mark(end)
    return performance.measure(name, start, end).toJSON() as Measurement
  } catch (error) {
    console.warn('Failed to execute performance measure', error)
    return null
  } finally {
    for (const mark of [start, end]) performance.clearMarks(mark)
    performance.clearMeasures(name)
  }
}
