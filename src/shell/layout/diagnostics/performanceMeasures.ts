/** Null when it could not be taken. */
export type Measurement = Pick<PerformanceMeasure, 'name' | 'entryType' | 'startTime' | 'duration' | 'detail'> | null

export function markStart(name: string): void {
  performance.mark(`${name}-start`)
}

/** The time since the start mark. Nothing of it stays on the page's timeline, so each mark serves for one measure. */
export function measure(name: string): Measurement {
  const [start, end] = [`${name}-start`, `${name}-end`]
  try {
    performance.mark(end)
    // The entry has its values from its class, where no copy would find them.
    const { entryType, startTime, duration, detail } = performance.measure(name, start, end)
    return { name, entryType, startTime, duration, detail }
  } catch (error) {
    console.warn('Failed to execute performance measure', error)
    return null
  } finally {
    for (const mark of [start, end]) performance.clearMarks(mark)
    performance.clearMeasures(name)
  }
}
