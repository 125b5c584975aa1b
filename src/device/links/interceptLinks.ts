import { logger } from '@/core/logging'
import { openDocument } from './openDocument'

/** Every link of the page goes through `openDocument`, also links in texts of the CMS. */
export function interceptLinks(): void {
  document.addEventListener('click', followLink)
}

function followLink(event: MouseEvent): void {
  // Whoever has handled the tap already decides where it leads, if anywhere.
  if (event.defaultPrevented || !(event.target instanceof Element)) return
  const link = event.target.closest('a[href]')
  if (!link) return
  try {
    openDocument(link.getAttribute('href') ?? '', event, link.getAttribute('target') === '_blank')
  } catch (error) {
    logger.warn('[Link] Failed to open', error)
  }
}
