type Rgb = readonly number[]

const toRgb = (hex: string): Rgb => [1, 3, 5].map((start) => Number.parseInt(hex.slice(start, start + 2), 16))
const toHex = (rgb: Rgb) => `#${rgb.map((channel) => Math.round(channel).toString(16).padStart(2, '0')).join('')}`

function getLuminance(hex: string): number {
  const [red = 0, green = 0, blue = 0] = toRgb(hex)
    .map((channel) => channel / 255)
    .map((share) => (share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4))
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** Of two colours written as "#rrggbb". */
export function getContrast(one: string, other: string): number {
  const ratio = (getLuminance(one) + 0.05) / (getLuminance(other) + 0.05)
  return Math.max(ratio, 1 / ratio)
}

/** Scaling all channels alike keeps the hue. Where one is at its limit, the others move on towards white. */
export function lighten(rgb: Rgb): Rgb {
  const brightest = Math.max(...rgb)
  return brightest > 0 && brightest < 245
    ? rgb.map((channel) => channel * 1.04)
    : rgb.map((channel) => channel + (255 - channel) * 0.04)
}

export const darken = (rgb: Rgb): Rgb => rgb.map((channel) => channel * 0.96)

/** The colour in its own hue, changed no further than the wanted contrast to the other one asks for. */
export function standOut(color: string, from: string, contrast: number, step: typeof lighten): string {
  let rgb = toRgb(color)
  while (getContrast(toHex(rgb), from) < contrast) rgb = step(rgb)
  return toHex(rgb)
}
