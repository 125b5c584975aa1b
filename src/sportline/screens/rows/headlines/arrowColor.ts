import { darken, lighten, standOut, type ThemedColor } from '@/sportline/data'

/** `--Layer0` of the two themes; a test holds them to the tokens. */
export const pageColors = { dark: '#0b0d0e', light: '#f1f2f4' } as const

/** What a sign needs against its ground to be seen by weak eyes, and in the sun. */
const leastContrast = 3

/** A sport's colours were made for backgrounds. As a thin arrow on the page, most of them would be lost in the dark. */
export function getArrowColors({ dark, light = dark }: ThemedColor): ThemedColor {
  return {
    dark: dark && standOut(dark, pageColors.dark, leastContrast, lighten),
    light: light && standOut(light, pageColors.light, leastContrast, darken),
  }
}
