import { ChunkLoadError, toError } from '@/core/errors'
import { logger } from '@/core/logging'

/** Tells the customer that the connection is lost; ends when they want to try again, and fails when they do not. */
export type ChunkErrorResolver = (error: Error) => Promise<unknown>

let resolver: ChunkErrorResolver | undefined

/**
 * The store of the snack bars sets it, as it does for the API clients. Pages load their code through this file before
 * anything can be drawn, so it must not need the code that draws. Without a resolver a failed load fails at once.
 */
export function provideChunkErrorResolver(next: ChunkErrorResolver | undefined): void {
  resolver = next
}

async function isRetryWanted(error: Error): Promise<boolean> {
  if (!resolver) return false
  try {
    await resolver(error)
    return true
  } catch {
    return false
  }
}

/** Loads a part of the application, again for as long as the customer asks for it, and gives its default export. */
export async function loadChunkWithRetry<Part>(loader: () => Promise<{ default: Part }>): Promise<Part> {
  for (;;) {
    try {
      return (await loader()).default
    } catch (failure) {
      const error = toError(failure)
      logger.error(error)
      if (await isRetryWanted(error)) continue
      throw new ChunkLoadError({ message: error.message, originalError: error, chunkPath: '' })
    }
  }
}
