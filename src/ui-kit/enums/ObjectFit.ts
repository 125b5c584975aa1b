/**
 * Lists four of the CSS object-fit keywords, without 'none'.
 */
export const ObjectFit = Object.freeze({
  FILL: 'fill',
  COVER: 'cover',
  CONTAIN: 'contain',
  SCALE_DOWN: 'scale-down',
})
export type ObjectFit = (typeof ObjectFit)[keyof typeof ObjectFit]
