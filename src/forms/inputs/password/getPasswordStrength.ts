import { PasswordStrength } from '../../core/values/password'

/** The kinds of characters, each with the number of them that an attacker would have to try. */
const alphabets = [
  { pattern: /\d/, size: 10 },
  { pattern: /\p{Ll}/u, size: 26 },
  { pattern: /\p{Lu}/u, size: 26 },
  { pattern: /[ -/:-@[-`{-~]/, size: 15 },
]
const strongBits = 46

/** Weak is what the server would refuse; the rest is told apart by the bits that guessing it would take. */
export function getPasswordStrength(password: string): PasswordStrength {
  if (password.length < 8 || !/[a-z]/i.test(password) || !/\d/.test(password)) return PasswordStrength.Weak
  const pool = alphabets.reduce((sum, { pattern, size }) => (pattern.test(password) ? sum + size : sum), 1)
  const bits = Math.round(password.length * Math.log2(pool))
  return bits < strongBits ? PasswordStrength.Medium : PasswordStrength.Strong
}
