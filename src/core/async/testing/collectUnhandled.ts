import { vi } from 'vitest'

/**
 * The rejections that nobody has handled by the end of `act`, which may run on faked timers.
 * It takes the place of the test runner, which fails a run for any of them.
 */
export async function collectUnhandled(act: () => Promise<void>): Promise<unknown[]> {
  const runners = process.listeners('unhandledRejection')
  const collected: unknown[] = []
  const collect = (reason: unknown) => collected.push(reason)
  process.removeAllListeners('unhandledRejection').on('unhandledRejection', collect)
  try {
    await act()
    vi.useRealTimers()
    await new Promise((resolve) => setTimeout(resolve))
  } finally {
    process.off('unhandledRejection', collect)
    for (const runner of runners) process.on('unhandledRejection', runner)
  }
  return collected
}
