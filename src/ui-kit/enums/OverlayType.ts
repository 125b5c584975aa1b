/**
 * Lists four overlays: blur and opacity, each at two levels.
 */
export const OverlayType = Object.freeze({
  BLUR_L0: 'blur-l0',
  BLUR_L1: 'blur-l1',
  OPACITY_L0: 'opacity-l0',
  OPACITY_L1: 'opacity-l1',
})
export type OverlayType = (typeof OverlayType)[keyof typeof OverlayType]
