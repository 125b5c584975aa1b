import { TimeLeft } from '@/core/utils/date'

export interface CountdownCell {
  /** As the translation keys write it. */
  unit: 'DAYS' | 'HOURS' | 'MINUTES' | 'SECONDS'
  count: number
}

/** The cells that a countdown shows; none in the last second and after it. */
export function countdownCells(timestamp: number, now: number): CountdownCell[] {
  const { days, hours, minutes, seconds } = new TimeLeft(timestamp, now).getTimeLeft()
  const cells = [
    { unit: 'DAYS', count: days, isShown: days > 0 },
    { unit: 'HOURS', count: hours, isShown: days > 0 || hours > 0 },
    { unit: 'MINUTES', count: minutes, isShown: minutes > 0 || hours > 0 || (days > 0 && seconds > 0) },
    { unit: 'SECONDS', count: seconds, isShown: days + hours + minutes + seconds > 0 },
  ] as const
  return cells.filter(({ isShown }) => isShown)
}
