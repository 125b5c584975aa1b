/*
 * Decides how an entry of the settings is drawn and whether a PIN code is offered. An entry is
 * matched against the ordered flags first, and its children matter only if no flag is set.
 */
import { PinCodePlace } from '@/api'
import type { NavigationItem } from '@/core/app/stores/navigation'

export enum SettingsRow {
  Nothing = 'nothing',
  Theme = 'theme',
  HiddenBalance = 'hiddenBalance',
  PinCode = 'pinCode',
  Fingerprint = 'fingerprint',
  Accordion = 'accordion',
  Link = 'link',
}

/** In this order: the first flag that an entry carries decides. The phone has no row for language and chat. */
const rowsByFlag = [
  ['isLanguageSelector', SettingsRow.Nothing],
  ['isThemeSelector', SettingsRow.Theme],
  ['isHiddenBalance', SettingsRow.HiddenBalance],
  ['isNewsSubscriptionSwitcher', SettingsRow.Link],
  ['isLiveChatSwitcher', SettingsRow.Nothing],
  ['isPinCode', SettingsRow.PinCode],
  ['isFingerprintAuthSwitcher', SettingsRow.Fingerprint],
] as const

export function getSettingsRow({ props, children }: NavigationItem): SettingsRow {
  const flagged = rowsByFlag.find(([flag]) => props?.[flag])
  // A flagged entry with children keeps the row of its flag, so the news switcher with a child is
  // a `Link` and not an `Accordion`.
  return flagged?.[1] ?? (children?.length ? SettingsRow.Accordion : SettingsRow.Link)
}

export function isPinCodeOffered(places: readonly PinCodePlace[] | null | undefined): boolean {
  // `[UNKNOWN]` alone counts as no place, but `[UNKNOWN, LOGIN]` is an offer.
  return Boolean(places?.length) && !(places?.length === 1 && places[0] === PinCodePlace.UNKNOWN)
}
