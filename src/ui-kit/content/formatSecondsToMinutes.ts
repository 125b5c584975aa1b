/** A time left, as on a clock: 75 gives "01:15". Clocks may hand over fractions and run past zero. */
export function formatSecondsToMinutes(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds))
  return [Math.floor(whole / 60), whole % 60].map((part) => String(part).padStart(2, '0')).join(':')
}
