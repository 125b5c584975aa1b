/*
 * Holds the arrow colours to the theme and to the sports' own colours: enough contrast with the
 * page, and nearly the same hue as before. The page colours are compared with the stylesheet
 * itself, so a change there has to be made in both places.
 */
import { allSportFamilies, getContrast, sportBackgroundDark, sportBackgroundLight } from '@/sportline/data'
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { getArrowColors, pageColors } from './arrowColor'

/**
 * The angle on the colour wheel in degrees, from -180 to 180. Pure green, `#00ff00`, gives 120 and
 * pure blue gives -120.
 */
function getHue(hex: string): number {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((start) => Number.parseInt(hex.slice(start, start + 2), 16))
  return (Math.atan2(Math.sqrt(3) * (green - blue), 2 * red - green - blue) * 180) / Math.PI
}

it('knows the colours of the page', () => {
  const tokens = readFileSync('src/ui-kit/theme/tokens.css', 'utf8')
  // The match relies on order: the dark theme's `--Layer0` has to come before the light one in the
  // stylesheet.
  const layers = [...tokens.matchAll(/--Layer0: (#\w+)/g)].map(([, color]) => color)
  expect(layers).toEqual([pageColors.dark, pageColors.light])
})

it.each(['dark', 'light'] as const)(
  'lets the arrow of every sport stand out on the %s page, in its own hue',
  (theme) => {
    for (const family of allSportFamilies) {
      const dark = sportBackgroundDark[family]
      if (!dark) continue
      // A sport without a light colour uses its dark one on both pages, as `getArrowColors` does.
      const own = { dark, light: sportBackgroundLight[family] ?? dark }
      const arrow = getArrowColors(own)[theme]!
      expect(getContrast(arrow, pageColors[theme]), `contrast of ${family}`).toBeGreaterThanOrEqual(3)
      expect(Math.abs(getHue(arrow) - getHue(own[theme])), `hue of ${family}`).toBeLessThan(2)
    }
  },
)

it('leaves alone a colour that stands out already, and a sport without one', () => {
  expect(getArrowColors({ dark: '#2d7837' })).toEqual({ dark: '#2d7837', light: '#2d7837' })
  expect(getArrowColors({})).toEqual({})
})
