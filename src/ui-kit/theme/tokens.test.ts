/*
 * Reads the colour tokens out of the stylesheet's text and computes the contrast of each writing
 * colour against each layer, once per theme.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

const css = readFileSync('src/ui-kit/theme/tokens.css', 'utf8')
const tokensIn = (block: string) =>
  Object.fromEntries([...block.matchAll(/--(\w+): ([^;]+);/g)].map(([, n, v]) => [n, v]))
/**
 * What stands before the light selector is read as the dark theme, what follows it as the light
 * one; the cast relies on that selector occurring once.
 */
const [dark, light] = css.split(':root.app__theme--light').map(tokensIn) as [
  Record<string, string>,
  Record<string, string>,
]
/**
 * Light values replace the dark ones by name; a token that the light block leaves out keeps its
 * dark value.
 */
const themes = { dark, light: { ...dark, ...light } }

/**
 * Expects `#rrggbb`: the pairs start at 1, 3 and 5. White gives 1 and black 0.
 */
function luminance(colour: string): number {
  const [r, g, b] = [1, 3, 5].map((at) => {
    const part = parseInt(colour.slice(at, at + 2), 16) / 255
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  }) as [number, number, number]
  return 0.2126 * r + 0.7152 * g + 0.0722 * b
}

/**
 * Sorting makes the order of the arguments irrelevant. Black and white give 1.05 / 0.05 = 21, two
 * equal colours 1.
 */
function contrast(one: string, other: string): number {
  const [darker, lighter] = [luminance(one), luminance(other)].sort((a, b) => a - b) as [number, number]
  return (lighter + 0.05) / (darker + 0.05)
}

it.each(Object.entries(themes))('writing stays readable on every layer of the %s theme', (_, theme) => {
  const writing = ['TextDefault', 'TextPrimary', 'TextSecondary', 'BrandText', 'BrandDefault', 'BrandHighlight']
  for (const text of [...writing, 'ErrorDefault', 'AlertDefault', 'Green', 'Blue']) {
    for (const layer of ['Layer0', 'Layer1', 'Layer2']) {
      // A missing token becomes an empty string, its luminance NaN, and the comparison fails
      // instead of passing unnoticed.
      expect(contrast(theme[text] ?? '', theme[layer] ?? ''), `${text} on ${layer}`).toBeGreaterThanOrEqual(4.5)
    }
  }
})
