import { useBannersStore } from '@/content'
import { toError } from '@/core/errors'

/** What the root component hears from an app controller. "loaded" comes last and once, also after a failure. */
export interface AppControllerEvents {
  (event: 'load-error', error: Error): void
  (event: 'loaded'): void
}

/** Waits for the requests, or for the first that fails; the others go on. Says whether all are there. */
export async function reportLoad(requests: readonly Promise<unknown>[], emit: AppControllerEvents): Promise<boolean> {
  try {
    await Promise.all(requests)
    return true
  } catch (error) {
    emit('load-error', toError(error))
    return false
  } finally {
    emit('loaded')
  }
}

/** What only the first start asks for, whoever has opened the application. */
export function useInitRequests() {
  return { getInitRequests: (): Promise<unknown>[] => [useBannersStore().loadBanners()] }
}
