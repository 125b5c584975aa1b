/**
 * Lists four colours by name; the values themselves are no CSS colours.
 */
export const CircularProgressColor = Object.freeze({
  DEFAULT: 'default',
  PURPLE: 'purple',
  YELLOW: 'yellow',
  GREEN: 'green',
})
export type CircularProgressColor = (typeof CircularProgressColor)[keyof typeof CircularProgressColor]
