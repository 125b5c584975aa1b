/**
 * Puts a 0 before values below 10: 7 gives "07", while 12 stays "12".
 */
export function padZero(value: number): string {
  return value < 10 ? `0${value}` : String(value)
}
