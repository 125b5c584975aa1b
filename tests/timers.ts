import { Timer } from '@/core/async'

const begun = new Set<number>()

// Set once for all files of a thread: this module stays loaded, as the application does.
for (const kind of ['setTimeout', 'setInterval'] as const) {
  const start = Timer[kind]
  Timer[kind] = (callback, ms) => {
    const id = start(callback, ms)
    begun.add(id)
    return id
  }
}

/** An answer that came late has started the refreshes of a store that had ended. They would ask on between later files. */
export function endTimers(): void {
  for (const id of begun) window.clearTimeout(id)
  begun.clear()
}
