export enum PasswordStrength {
  Weak = 'Weak',
  Medium = 'Medium',
  Strong = 'Strong',
}

/** The strength as the modifier of a class name. */
export function formatPasswordStrength(strength: PasswordStrength | undefined): 'weak' | 'medium' | 'strong' {
  if (strength === PasswordStrength.Strong) return 'strong'
  return strength === PasswordStrength.Medium ? 'medium' : 'weak'
}
