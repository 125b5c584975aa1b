/*
 * Turns the data of a game or live table into the short strings and the tint that a card shows.
 * The functions are pure and independent of each other, and those for tints, seats and bets answer
 * with an empty string when they have nothing to show.
 */
import { EgsAvailabilityStatus, type EgsAvailability, type EgsBetLimits } from '@/api'
import { getCurrencySymbol } from '@/customer/session'

const maxDescriptionLength = 80

export function shortenDescription(text: string): string {
  // The dots come on top of the limit, so a cut text is 83 characters long.
  return text.length > maxDescriptionLength ? `${text.slice(0, maxDescriptionLength)}...` : text
}

/** Takes "#rrggbb" or "rgb(…)"; a colour that has an alpha keeps it. */
export function withColorAlpha(color: string | null | undefined, alpha = '0.15'): string {
  if (!color) return ''
  // Must come before the "rgb" test, which an "rgba" colour passes as well: it would turn into
  // "rgbaa(" there.
  if (color.startsWith('rgba')) return color
  if (color.startsWith('rgb')) return color.replace('rgb', 'rgba').replace(')', `, ${alpha})`)
  // Each start skips the "#" and takes two digits, so all six must be present; a missing pair
  // would become NaN.
  const parts = [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16))
  return `rgba(${parts.join(', ')}, ${alpha})`
}

type SeatsKey = 'DUV2_EGS_GAME_NO_SEATS' | 'DUV2_EGS_GAME_NOT_AVAILABLE' | 'DUV2_EGS_GAME_BET_BEHIND'

/** What the pill of a live table says; empty when there is nothing to say. */
export function describeSeats({ status, players }: EgsAvailability, $t: (key: SeatsKey) => string): string {
  // Asked first, because such a table may well be full and would otherwise report that it has no
  // seats.
  if (status === EgsAvailabilityStatus.BET_BEHIND) return $t('DUV2_EGS_GAME_BET_BEHIND')
  if (!players) return status === EgsAvailabilityStatus.NOT_AVAILABLE ? $t('DUV2_EGS_GAME_NOT_AVAILABLE') : ''
  // With 7 of 7 taken there are no seats; with 2 of 5 the pill says "2/5".
  return players.current >= players.total ? $t('DUV2_EGS_GAME_NO_SEATS') : `${players.current}/${players.total}`
}

export function describeBetRange({ min, max }: EgsBetLimits): string {
  // Both limits are needed, and the symbol is taken from the smaller one alone.
  return min && max ? `${getCurrencySymbol(min.currency)}${min.value} - ${max.value}` : ''
}
