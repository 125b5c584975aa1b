/*
 * Checks with two small tables which row a settings entry becomes and for which places a PIN code
 * is offered.
 */
import { expect, it } from 'vitest'
import { getSettingsRow, isPinCodeOffered, SettingsRow } from './settingsRows'

// Flags count when truthy: 1 and 'yes' do, 0 does not, so that entry is judged by its child. The
// order of the flags within an entry does not matter.
it.each([
  { item: { props: { isHiddenBalance: true, isThemeSelector: 1 } }, row: SettingsRow.Theme },
  { item: { props: { isLanguageSelector: 'yes', isThemeSelector: true } }, row: SettingsRow.Nothing },
  { item: { props: { isNewsSubscriptionSwitcher: true }, children: [{ id: 'child' }] }, row: SettingsRow.Link },
  { item: { props: { isPinCode: 0 }, children: [{ id: 'child' }] }, row: SettingsRow.Accordion },
  { item: { children: [] }, row: SettingsRow.Link },
])('$item is drawn as $row', ({ item, row }) => {
  expect(getSettingsRow({ id: 'entry', ...item })).toBe(row)
})

it.each([
  { places: undefined, isOffered: false },
  { places: [], isOffered: false },
  { places: ['UNKNOWN'], isOffered: false },
  { places: ['UNKNOWN', 'LOGIN'], isOffered: true },
] as const)('offers a PIN code for the places $places: $isOffered', ({ places, isOffered }) => {
  expect(isPinCodeOffered(places)).toBe(isOffered)
})
