/**
 * Lists three banner types; the type follows the object's values.
 */
export const BannerType = Object.freeze({
  MAIN_BANNER: 'main-banner',
  ASIDE_BANNER: 'aside-banner',
  INLINE_BANNER: 'inline-banner',
})
export type BannerType = (typeof BannerType)[keyof typeof BannerType]
