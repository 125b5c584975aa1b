/**
 * Maps three keys to SVG file names; the referral one has two hyphens.
 */
export const MascotName = Object.freeze({
  MASCOT: 'mascot.svg',
  MASCOT_PARTNER: 'mascot-partner.svg',
  MASCOT_REFERRAL: 'mascot--referral.svg',
})
export type MascotName = (typeof MascotName)[keyof typeof MascotName]
