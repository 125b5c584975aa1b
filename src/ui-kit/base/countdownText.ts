/*
 * Turns milliseconds into words by cutting them down to whole units, then picks the parts by the
 * countdown type and joins them with spaces. The translations come from the caller.
 */
import type { Translate } from '@/core/app/i18n'
import { CountdownType } from '../enums'

interface CountdownFormat {
  countdownType: CountdownType
  isShortNames: boolean
  $t: Translate
  getPluralText: (keyStart: string, count: number) => string
}

/** A time left in words, such as "2 дня 3 часа 5 минут 10 сек.". */
export function countdownText(
  left: number,
  { countdownType, isShortNames, $t, getPluralText }: CountdownFormat,
): string {
  const seconds = Math.floor(left / 1000)
  const minutes = Math.floor(seconds / 60)
  const hours = Math.floor(minutes / 60)
  const days = Math.floor(hours / 24)

  const unit = (name: 'DAYS' | 'HOURS' | 'MINUTES', count: number) =>
    isShortNames ? `${count} ${$t(`DUV2_${name}_EXTRA_SHORT`)}.` : getPluralText(`DUV2_PLURAL_${name}`, count)

  // Hours and minutes alone carry the days within the hours, so 49 hours stay 49. Otherwise they
  // read as 2 days and 1 hour; days are left out at 0, the smaller units are not.
  const parts =
    countdownType === CountdownType.HOURS_MINUTES
      ? [unit('HOURS', hours), unit('MINUTES', minutes % 60)]
      : [
          ...(days > 0 ? [unit('DAYS', days)] : []),
          unit('HOURS', hours % 24),
          unit('MINUTES', minutes % 60),
          `${seconds % 60} ${$t('DUV2_SECONDS_SHORT')}.`,
        ]
  return parts.join(' ')
}
