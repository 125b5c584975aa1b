import type { CircularProgressSize } from '../enums'

interface CircleGeometry {
  /** Width and height on the screen, in px; the other lengths are in units of the drawing. */
  box: number
  side: number
  strokeWidth: number
  radius: number
  length: number
}

export const circleGeometry: Readonly<Record<CircularProgressSize, CircleGeometry>> = {
  mini: { box: 36, side: 36, strokeWidth: 4, radius: 16, length: 97 },
  default: { box: 52, side: 54, strokeWidth: 5, radius: 24, length: 148 },
  medium: { box: 64, side: 64, strokeWidth: 5, radius: 29, length: 178 },
  big: { box: 96, side: 96, strokeWidth: 6, radius: 45, length: 280 },
  'size-42': { box: 42, side: 42, strokeWidth: 2, radius: 20, length: 126 },
  'size-44': { box: 44, side: 42, strokeWidth: 5, radius: 20, length: 126 },
  'size-92': { box: 92, side: 92, strokeWidth: 4, radius: 45, length: 283 },
  'size-112': { box: 112, side: 112, strokeWidth: 3, radius: 55, length: 346 },
}

/** The label: three digits above 10, two from 1 on, one below. */
export function shownPercentage(percentage: number): number {
  if (!percentage) return 0
  const within = Math.min(100, Math.max(0, percentage))
  if (Number.isInteger(within)) return within
  return Number(within.toPrecision(within > 10 ? 3 : within < 1 ? 1 : 2))
}

/**
 * The length of the arc. Its round ends reach over it: close to the end it stays a little short, so that the circle
 * does not look closed before it is.
 */
export function arcLength(percentage: number, circleLength: number): number {
  if (!(percentage > 0)) return 0
  const drawn = percentage >= 100 ? 110 : Math.min(98, percentage)
  return Math.round((circleLength * drawn) / 100)
}
