export const innLength = 12

/** The tax service's weights for the 12th digit; those for the 11th are the same without the first. */
const weights = [3, 7, 2, 4, 10, 3, 5, 9, 4, 6, 8]

function checkDigitOf(digits: readonly number[]): number {
  const sum = weights.slice(-digits.length).reduce((total, weight, place) => total + weight * (digits[place] ?? 0), 0)
  return (sum % 11) % 10
}

/** Whether this can be a person's taxpayer number (INN). */
export function isValidInn(value: string): boolean {
  if (!/^\d{12}$/.test(value) || Number(value) === 0) return false
  const digits = Array.from(value, Number)
  return [10, 11].every((place) => digits[place] === checkDigitOf(digits.slice(0, place)))
}
