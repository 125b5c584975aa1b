const reported = new Set<string>()

/**
 * Says of each fault once that it is news. A bad event comes again with every refresh of every list, and each record
 * of the log travels to the server.
 */
export function isNewFault(kind: string, id: unknown): boolean {
  const key = `${kind} ${String(id)}`
  if (reported.has(key)) return false
  reported.add(key)
  return true
}

/** For tests, which share their page. */
export function forgetReportedFaults(): void {
  reported.clear()
}
