/** To one decimal first, then to the nearest multiple of the step; halves go up. */
export function roundToDivisible(value: number, step: number): number {
  return Math.round(Math.round(10 * value) / (10 * step)) * step
}

/**
 * The customer's offset from UTC in hours, positive east of Greenwich.
 * A phone whose clock is set wrong by hours is taken for one that shows the time of another zone.
 */
export function computeTimezoneOffsetHours(timeShift: number, phoneOffsetMinutes: number): number {
  const shift = roundToDivisible(timeShift / 3_600_000, 0.5)
  const direction = Math.sign(shift)
  const distance = Math.abs(shift % 24)
  const phoneOffset = (0 - phoneOffsetMinutes) / 60
  // Half a day or more one way is the rest of the day the other way.
  const offset = (distance > 12 ? direction * (24 - distance) : -direction * distance) + phoneOffset
  return Math.abs(offset) > 12 ? -12 * Math.sign(offset) + (offset % 12) : offset
}

/** The clock of the server, known by its distance from the phone's clock. */
export class ServerTime {
  private static timeShift = 0

  static setServerTime(timestamp: number): void {
    ServerTime.timeShift = timestamp - Date.now()
  }

  static now(): number {
    return Date.now() + ServerTime.timeShift
  }

  static getTimeShift(): number {
    return ServerTime.timeShift
  }

  static getCustomerTimezoneOffset(): number {
    return computeTimezoneOffsetHours(ServerTime.timeShift, new Date().getTimezoneOffset())
  }
}
