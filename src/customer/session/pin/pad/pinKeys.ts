export const PIN_LENGTH = 6

/** The keys that are no digits. */
export enum PinButtonType {
  VISIBILITY = 'VISIBILITY',
  BACKSPACE = 'BACKSPACE',
}

/** The pad's key for one of a hardware keyboard, if it has one. */
export function toPadKey(key: string): string | undefined {
  return /^(\d|Backspace)$/.test(key) ? key.toUpperCase() : undefined
}
