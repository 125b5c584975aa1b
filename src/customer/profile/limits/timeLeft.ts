export interface TimeLeft {
  /** There is no larger unit: two days are 48 hours. */
  hours: number
  minutes: number
}

/** Null once the moment has passed. */
export function getTimeLeft(until: number, now: number): TimeLeft | null {
  if (until < now) return null
  const minutes = Math.floor((until - now) / 60_000)
  return { hours: Math.floor(minutes / 60), minutes: minutes % 60 }
}
