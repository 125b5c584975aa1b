/**
 * Holds a single icon name, kept apart from IconName.
 */
export const ExtraIconName = Object.freeze({
  GAMEPAD: 'gamepad',
})
export type ExtraIconName = (typeof ExtraIconName)[keyof typeof ExtraIconName]
