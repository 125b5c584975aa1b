import { logger } from '@/core/logging'

const firstPause = 10_000
/** Code that never comes must not cost the phone its battery. */
const longestPause = 120_000

let pause = firstPause
let nextTry: Promise<void> | undefined

/** One for all that wait, however many they have become: so they ask for each file once. */
function awaitNextTry(): Promise<void> {
  nextTry ??= new Promise((resolve) => {
    const begin = () => {
      window.clearTimeout(timer)
      window.removeEventListener('online', begin)
      nextTry = undefined
      resolve()
    }
    const timer = window.setTimeout(begin, pause)
    window.addEventListener('online', begin)
    pause = Math.min(2 * pause, longestPause)
  })
  return nextTry
}

/**
 * Loads code that nobody waits for, and tries again until it comes: a short gap in the connection would otherwise switch
 * off what it does for the rest of the visit. That may take long, so ask afterwards whether the customer is still there.
 * Where the customer waits, `loadChunkWithRetry` asks them.
 */
export async function loadInBackground<Code>(load: () => Promise<Code>): Promise<Code> {
  for (let isFirst = true; ; isFirst = false) {
    try {
      const code = await load()
      pause = firstPause
      return code
    } catch (error) {
      if (isFirst) logger.warn('Code for the background has not come yet', error)
      await awaitNextTry()
    }
  }
}
