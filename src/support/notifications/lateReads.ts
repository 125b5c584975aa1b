import { useSessionEnd } from '@/customer/session'

/**
 * The messages of one source that were read while a load was under way. Its answer may still call them unread, and
 * they would count and pop up once more. Later loads know the truth, so the ids go with the last one under way.
 */
export function useLateReads<Id>() {
  const ids = new Set<Id>()
  let loads = 0
  useSessionEnd(() => ids.clear())

  async function during(load: () => Promise<void>): Promise<void> {
    loads += 1
    try {
      await load()
    } finally {
      loads -= 1
      if (loads === 0) ids.clear()
    }
  }

  function note(id: Id) {
    if (loads > 0) ids.add(id)
  }

  return { during, note, has: (id: Id) => ids.has(id) }
}
