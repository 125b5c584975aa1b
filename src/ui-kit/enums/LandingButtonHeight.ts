/**
 * Lists three button heights, numbered separately from the names in ButtonHeight.
 */
export const LandingButtonHeight = Object.freeze({ SIZE_60: 'size-60', SIZE_48: 'size-48', SIZE_36: 'size-36' })
export type LandingButtonHeight = (typeof LandingButtonHeight)[keyof typeof LandingButtonHeight]
