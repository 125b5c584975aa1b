import { expect, it } from 'vitest'
import { isPrimaryTranslationKey } from './keys'

it.each([
  { key: 'DUV2_CORDOVA_THEME_', primary: true },
  { key: 'DUV2_CORDOVA_THEME_AUTO', primary: true },
  { key: 'CONNECTION_ERROR', primary: false },
])('$key is loaded at start-up: $primary', ({ key, primary }) => {
  expect(isPrimaryTranslationKey(key)).toBe(primary)
})
