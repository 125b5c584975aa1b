import { Timer } from '@/core/async'

export interface EntryMeta {
  isModalRoute: boolean
  /** The page's top bar shows an arrow back instead of a cross. */
  isBackButton: boolean
}

/** What the browser keeps for one step of the history: the router's own members and ours. */
export interface HistoryEntry {
  position?: number
  back?: string | null
  scrollTop?: number
  /** The position of the nearest page without a top bar before this entry, where a tap on the cross leads. */
  pageBelow?: number | undefined
  meta?: EntryMeta | undefined
  prevMeta?: EntryMeta | undefined
  /** Length of the browser's history when the entry was written; pages in frames add entries of their own. */
  historyLength?: number
  /** The page that a guest wanted when they were sent to the login page. */
  toRoute?: string | undefined
}

export const readHistoryEntry = (): HistoryEntry | null => window.history.state as HistoryEntry | null

export function updateHistoryEntry(change: HistoryEntry): HistoryEntry {
  const entry = { ...readHistoryEntry(), ...change }
  window.history.replaceState(entry, '')
  return entry
}

const longestStep = 5_000

/** Takes a step in the history; resolves when the browser has taken it, and at the latest after five seconds. */
export function waitForHistoryStep(step: () => void): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      window.removeEventListener('popstate', end)
      Timer.clearTimeout(timer)
      resolve()
    }
    window.addEventListener('popstate', end)
    const timer = Timer.setTimeout(end, longestStep)
    step()
  })
}
