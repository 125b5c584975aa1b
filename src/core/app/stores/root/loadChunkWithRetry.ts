import { ChunkLoadError, toError } from '@/core/errors'
import { logger } from '@/core/logging'

/** Tells the customer that the connection is lost; ends when they want to try again, and fails when they do not. */
export type ChunkErrorResolver = (error: Error, needsRestart: boolean) => Promise<unknown>

let resolver: ChunkErrorResolver | undefined

/**
 * The store of the snack bars sets it, as it does for the API clients. Pages load their code through this file before
 * anything can be drawn, so it must not need the code that draws. Without a resolver a failed load fails at once.
 */
export function provideChunkErrorResolver(next: ChunkErrorResolver | undefined): void {
  resolver = next
}

/** Some web views remember a module that has failed, and fail again without asking for it. Only a restart helps there. */
async function isRememberedFailure({ message }: Error): Promise<boolean> {
  const address = /dynamically imported module: (\S+)/.exec(message)?.[1]
  if (!address) return false
  try {
    return (await fetch(address)).ok
  } catch {
    return false
  }
}

async function isRetryWanted(error: Error, isRepeated: boolean): Promise<boolean> {
  if (!resolver) return false
  try {
    await resolver(error, isRepeated && (await isRememberedFailure(error)))
    return true
  } catch {
    return false
  }
}

/** Loads a part of the application, again for as long as the customer asks for it, and gives its default export. */
export async function loadChunkWithRetry<Part>(loader: () => Promise<{ default: Part }>): Promise<Part> {
  for (let attempt = 1; ; attempt++) {
    try {
      return (await loader()).default
    } catch (failure) {
      const error = toError(failure)
      logger.error(error)
      if (await isRetryWanted(error, attempt > 1)) continue
      throw new ChunkLoadError({ message: error.message, originalError: error, chunkPath: '' })
    }
  }
}
