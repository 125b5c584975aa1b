import { useBannersStore } from '@/content'
import { noop, sleep } from '@/core/async'
import { toError } from '@/core/errors'
import { withinOneAttempt } from '@/shell/boot/withinOneAttempt'

/** What the root component hears from an app controller. "loaded" comes last and once, also after a failure. */
export interface AppControllerEvents {
  (event: 'load-error', error: Error): void
  (event: 'loaded'): void
}

/**
 * The first screen waits for `awaited`: the customer's record, and the banners for a moment. Whatever else a controller
 * asks for is silent and left to itself: it joins when it comes, and its failure is for the log.
 */
export async function reportLoad(awaited: Promise<unknown>, emit: AppControllerEvents): Promise<void> {
  try {
    await withinOneAttempt(awaited)
  } catch (error) {
    emit('load-error', toError(error))
  } finally {
    emit('loaded')
  }
}

const longestWaitForBanners = 1_000

/** They push the page down when they come, so the first screen gives them a moment. */
export const loadBannersBriefly = (): Promise<unknown> =>
  Promise.race([useBannersStore().loadBanners().catch(noop), sleep(longestWaitForBanners)])
