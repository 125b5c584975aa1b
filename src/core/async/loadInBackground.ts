import { logger } from '@/core/logging'
import { sleep } from './waiting'

const pause = 10_000

/**
 * Loads code that nobody waits for, and tries again until it comes: a short gap in the connection would otherwise switch
 * off what it does for the rest of the visit. Where the customer waits, `loadChunkWithRetry` asks them.
 */
export async function loadInBackground<Code>(load: () => Promise<Code>): Promise<Code> {
  for (let isFirst = true; ; isFirst = false) {
    try {
      return await load()
    } catch (error) {
      if (isFirst) logger.warn('Code for the background has not come yet', error)
      await sleep(pause)
    }
  }
}
