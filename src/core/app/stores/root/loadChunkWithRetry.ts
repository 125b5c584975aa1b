import { ChunkLoadError, toError } from '@/core/errors'
import { logger } from '@/core/logging'

/**
 * Tells the customer that the connection is lost; ends when they want to try again, and fails when they do not. With
 * `needsRestart` it starts the application anew instead, and fails too.
 */
export type ChunkErrorResolver = (error: Error, needsRestart: boolean) => Promise<unknown>

let resolver: ChunkErrorResolver | undefined

/**
 * The store of the snack bars sets it, as it does for the API clients. Pages load their code through this file before
 * anything can be drawn, so it must not need the code that draws. Without a resolver a failed load fails at once.
 */
export function provideChunkErrorResolver(next: ChunkErrorResolver | undefined): void {
  resolver = next
}

const addressOf = ({ message }: Error) =>
  /(?:dynamically imported module:|Unable to preload CSS for) (\S+)/.exec(message)?.[1]

/** What the server says about the file; undefined when it cannot be asked. */
async function findFile(error: Error): Promise<'there' | 'gone' | undefined> {
  const address = addressOf(error)
  if (!address) return undefined
  try {
    const { ok, status } = await fetch(address)
    return ok ? 'there' : status === 404 ? 'gone' : undefined
  } catch {
    return undefined
  }
}

const restartsKey = 'restartedForFiles'

/** A server that still delivers an old first page names the same file again, and no restart would help. */
function isFirstRestartFor(error: Error): boolean {
  const address = addressOf(error) ?? ''
  const earlier = sessionStorage.getItem(restartsKey)?.split(' ') ?? []
  if (earlier.includes(address)) return false
  sessionStorage.setItem(restartsKey, [...earlier, address].join(' '))
  return true
}

/**
 * Loads a part of the application, again for as long as the customer asks for it, and gives its default export. The
 * application starts anew where that alone helps:
 * - a new version has taken the place of this one, and its files have other names;
 * - the web view remembers that the file has failed, and fails again without asking for it.
 */
export async function loadChunkWithRetry<Part>(loader: () => Promise<{ default: Part }>): Promise<Part> {
  let wasThere = false
  for (;;) {
    try {
      return (await loader()).default
    } catch (failure) {
      const error = toError(failure)
      logger.error(error)
      try {
        if (!resolver) throw error
        const isRemembered = wasThere && (await findFile(error)) === 'there'
        await resolver(error, isRemembered)
        const file = await findFile(error)
        if (file === 'gone' && isFirstRestartFor(error)) await resolver(error, true)
        wasThere = file === 'there'
      } catch {
        throw new ChunkLoadError({ message: error.message, originalError: error, chunkPath: '' })
      }
    }
  }
}
