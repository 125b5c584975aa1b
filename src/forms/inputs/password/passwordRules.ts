import { memoize } from '@/core/async'
import { logger } from '@/core/logging'
import { isUsablePattern } from '../../core/values/pattern'

export interface PasswordRule {
  /** Already translated. */
  message: string
  /** Searched anywhere in the password, without flags. */
  regexp: string
}

export interface PasswordRuleGroup {
  rules: readonly PasswordRule[]
  /** With that many rules met, the others of the group are no longer asked for. */
  requiredValidRules: number
}

export enum PasswordValidatorStatus {
  Default = 'DEFAULT',
  Success = 'SUCCESS',
  Error = 'ERROR',
}

/** One line of the checklist. */
export interface PasswordTemplateItem {
  message: string
  status: PasswordValidatorStatus
  icon?: boolean | undefined
}

/** Rules may come from the server. Remembered, so that a broken one is reported once and not with every key. */
const compile = memoize((regexp: string): RegExp | null => {
  try {
    if (isUsablePattern(regexp)) return new RegExp(regexp)
  } catch {
    // It compiles only with the "u" flag.
  }
  logger.warn(`A rule for passwords is no regular expression, or too slow, and counts as not met: ${regexp}`)
  return null
})

/** The rules to list: of a group that is met only those that match. */
export function checkPassword(password: string, groups: readonly PasswordRuleGroup[]) {
  return groups.flatMap(({ rules, requiredValidRules }) => {
    const checks = rules.map(({ message, regexp }) => ({ message, isMet: compile(regexp)?.test(password) ?? false }))
    const met = checks.filter(({ isMet }) => isMet)
    return met.length >= requiredValidRules ? met : checks
  })
}
