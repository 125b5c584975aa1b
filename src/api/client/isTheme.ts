import { isString } from '@/core/guards'
import { Theme } from '../generated/enums/Theme'

/** Stored and typed names of themes come in any letter case. */
export function isTheme(value: unknown): value is string {
  return isString(value) && Object.hasOwn(Theme, value.toUpperCase())
}
