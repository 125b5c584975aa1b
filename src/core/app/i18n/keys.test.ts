/*
 * Checks which keys count as primary, and that packing their list saves over 40 percent of the
 * characters and gives back the same keys in the same order.
 */
import { expect, it } from 'vitest'
import { isPrimaryTranslationKey, primaryTranslationKeys } from './keys'
import { packKeys, unpackKeys } from './packedKeys'

it.each([
  { key: 'DUV2_CORDOVA_THEME_', primary: true },
  { key: 'DUV2_CORDOVA_THEME_AUTO', primary: true },
  { key: 'CONNECTION_ERROR', primary: false },
])('$key is loaded at start-up: $primary', ({ key, primary }) => {
  expect(isPrimaryTranslationKey(key)).toBe(primary)
})

it('loses no key in the packed list of the build', () => {
  const packed = packKeys(primaryTranslationKeys)
  expect(packed.join('').length).toBeLessThan(0.6 * primaryTranslationKeys.join('').length)
  expect(unpackKeys(packed)).toEqual(primaryTranslationKeys)
})
