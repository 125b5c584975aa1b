/**
 * Maps two progress backgrounds to strings and derives their union type.
 */
export const CircularProgressBackground = Object.freeze({ DEFAULT: 'default', COLORED: 'colored' })
export type CircularProgressBackground = (typeof CircularProgressBackground)[keyof typeof CircularProgressBackground]
