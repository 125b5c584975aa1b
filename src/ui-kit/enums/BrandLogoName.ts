/**
 * Maps two logo keys to SVG file names, extension included.
 */
export const BrandLogoName = Object.freeze({
  LOGO: 'logo.svg',
  APP: 'app.svg',
})
export type BrandLogoName = (typeof BrandLogoName)[keyof typeof BrandLogoName]
