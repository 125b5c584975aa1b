export const defaultInterval = 60_000

export interface Intervals {
  defaultTimeout: number | null | undefined
  moduleTimeouts: Readonly<Record<string, number | null>>
}

// The two kinds of stores read a 0 differently, and the site configuration relies on both.

/** A 0 by name stops the store. */
export function intervalOfTimer({ defaultTimeout, moduleTimeouts }: Intervals, name: string): number {
  return moduleTimeouts[name] ?? defaultTimeout ?? 0
}

/** A 0 by name means the default. */
export function intervalOfModule({ defaultTimeout, moduleTimeouts }: Intervals, name: string): number {
  return moduleTimeouts[name] || defaultTimeout || 0
}
