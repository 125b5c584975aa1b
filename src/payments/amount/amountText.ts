/** For amounts that the application sets. */
export function writeAmount(amount: number, isWhole: boolean): string {
  // Binary fractions leave 0.29 * 100 a hair below 29.
  const rounded = isWhole ? Math.ceil(amount) : Math.floor(amount * 100 + 1e-6) / 100
  return rounded > 0 ? String(rounded) : ''
}
