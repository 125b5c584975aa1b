/**
 * Lists two colours, which content texts can name as Color.TEXT_DEFAULT.
 */
export const Color = Object.freeze({
  TEXT_DEFAULT: 'text-default',
  BRAND_DEFAULT: 'brand-default',
})
export type Color = (typeof Color)[keyof typeof Color]
