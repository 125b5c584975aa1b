import type { ThemedColor } from '@/sportline/data'

type Rgb = readonly number[]

/** `--Layer0` of the two themes; a test holds them to the tokens. */
export const pageColors = { dark: '#0b0d0e', light: '#f1f2f4' } as const

/** What a sign needs against its ground to be seen by weak eyes, and in the sun. */
const leastContrast = 3

const toRgb = (hex: string): Rgb => [1, 3, 5].map((start) => Number.parseInt(hex.slice(start, start + 2), 16))
const toHex = (rgb: Rgb) => `#${rgb.map((channel) => Math.round(channel).toString(16).padStart(2, '0')).join('')}`

function getLuminance(hex: string): number {
  const [red = 0, green = 0, blue = 0] = toRgb(hex)
    .map((channel) => channel / 255)
    .map((share) => (share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4))
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

export function getContrast(one: string, other: string): number {
  const ratio = (getLuminance(one) + 0.05) / (getLuminance(other) + 0.05)
  return Math.max(ratio, 1 / ratio)
}

/** Scaling all channels alike keeps the hue. Where one is at its limit, the others move on towards white. */
function lighten(rgb: Rgb): Rgb {
  const brightest = Math.max(...rgb)
  return brightest > 0 && brightest < 245
    ? rgb.map((channel) => channel * 1.04)
    : rgb.map((channel) => channel + (255 - channel) * 0.04)
}

const darken = (rgb: Rgb): Rgb => rgb.map((channel) => channel * 0.96)

function standOut(color: string | undefined, page: string, step: (rgb: Rgb) => Rgb): string | undefined {
  if (!color) return undefined
  let rgb = toRgb(color)
  while (getContrast(toHex(rgb), page) < leastContrast) rgb = step(rgb)
  return toHex(rgb)
}

/** A sport's colours were made for backgrounds. As a thin arrow on the page, most of them would be lost in the dark. */
export function getArrowColors({ dark, light = dark }: ThemedColor): ThemedColor {
  return { dark: standOut(dark, pageColors.dark, lighten), light: standOut(light, pageColors.light, darken) }
}
