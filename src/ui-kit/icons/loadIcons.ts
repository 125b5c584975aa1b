import { loadInBackground } from '@/core/async'
import { logger } from '@/core/logging'
import { afterFirstScreen } from '@/core/app/stores/root'
import { iconRegistry } from './iconRegistry'

let loading: Promise<void> | undefined

/**
 * Makes the icons known that the page carries, then fetches all others once the first screen has been drawn.
 * A second call fetches nothing again, unless the first one failed.
 */
export function loadIcons(fetchOthers = fetchOtherIcons): Promise<void> {
  registerSymbols()
  return (loading ??= addOthers(fetchOthers))
}

async function addOthers(fetchOthers: () => Promise<string>): Promise<void> {
  try {
    const symbols = await fetchOthers()
    document.querySelector('#icon-sprite')?.insertAdjacentHTML('beforeend', symbols)
    registerSymbols()
  } catch (error) {
    loading = undefined
    logger.warn('The icons beyond the first screen did not load.', undefined, error)
  }
}

async function fetchOtherIcons(): Promise<string> {
  await afterFirstScreen()
  return (await loadInBackground(() => import('virtual:icon-sprite'))).default
}

function registerSymbols(): void {
  for (const { id } of document.querySelectorAll('#icon-sprite > symbol')) {
    iconRegistry[id.slice('icon-'.length)] = `#${id}`
  }
}
