const shortest = 60_000

/** How often to check something by the server's wish; undefined for never. A slip of the pen must not flood anybody. */
export function toCheckPeriod(milliseconds: number | null | undefined): number | undefined {
  return milliseconds ? Math.max(milliseconds, shortest) : undefined
}
