export enum NavigationFailureType {
  redirected = 2,
  aborted = 4,
  cancelled = 8,
  duplicated = 16,
}

const harmlessNavigations: readonly unknown[] = [
  NavigationFailureType.redirected,
  NavigationFailureType.duplicated,
  NavigationFailureType.cancelled,
]

/** True for errors that are no failures: nobody logs or reports them. */
export function isWhitelistedError(value: unknown): boolean {
  if (typeof value !== 'object' || value === null) return false
  const { _isRouter, _isWhiteListed, type, name, from, to } = value as Record<string, unknown>
  // The router in use marks its failures by the two routes they carry, older ones by a flag.
  const isNavigationFailure = _isRouter === true || (from !== undefined && to !== undefined)
  return (
    (isNavigationFailure && harmlessNavigations.includes(type)) ||
    _isWhiteListed === true ||
    name === 'FirebaseError' ||
    (value instanceof Error && (value.stack ?? '').includes('googletagmanager'))
  )
}
