import { useI18n } from '@/core/app/i18n'

/**
 * Asks for texts that are not among those of the start-up before they are needed. A dialog reads its text only once,
 * and a text about a lost connection cannot be asked for any more when it is due.
 */
export function useEarlyTexts(...keys: readonly string[]): void {
  const { $t } = useI18n()
  for (const key of keys) $t(key)
}
