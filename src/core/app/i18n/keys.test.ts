import { expect, it } from 'vitest'
import { isPrimaryTranslationKey, primaryTranslationKeys } from './keys'

it('holds all keys of the start-up request, in its order', () => {
  expect(primaryTranslationKeys).toHaveLength(1599)
  expect(new Set(primaryTranslationKeys).size).toBe(1586)
  const main = primaryTranslationKeys.slice(0, 1575)
  expect(main).toEqual([...main].sort())
  expect(primaryTranslationKeys.at(-1)).toBe('JS_FINGERPRINT_BTN_CANCEL')
})

it.each([
  { key: 'DUV2_CORDOVA_THEME_', primary: true },
  { key: 'DUV2_CORDOVA_THEME_AUTO', primary: true },
  { key: 'CONNECTION_ERROR', primary: false },
])('$key is loaded at start-up: $primary', ({ key, primary }) => {
  expect(isPrimaryTranslationKey(key)).toBe(primary)
})
