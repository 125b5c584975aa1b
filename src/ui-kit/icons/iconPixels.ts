import type { IconSize } from '../enums'

const named: Partial<Record<IconSize, number>> = {
  mini: 8,
  tiny: 12,
  small: 16,
  default: 20,
  medium: 24,
  big: 32,
  large: 48,
  huge: 60,
  giant: 80,
}

/** Width and height of an icon, for what has to be as large as one. */
export function iconPixels(size: IconSize): number {
  return named[size] ?? Number(/\d+/.exec(size)?.[0])
}
