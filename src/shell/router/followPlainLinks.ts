import type { AppRouter } from '@/core/app/stores/router'
import { guardLinkClick } from '@/ui-kit/navigation/guardLinkClick'

/**
 * A plain link to "#/page", as texts of the CMS hold it, would change the URL past the router, which then takes it for
 * a step in the history: without a way back to the page it stands on.
 */
export function followPlainLinks(router: AppRouter): void {
  document.addEventListener('click', (event) => {
    if (!(event.target instanceof Element)) return
    const link = event.target.closest<HTMLAnchorElement>('a[href^="#/"]:not([target="_blank"])')
    if (link && guardLinkClick(event)) void router.push(link.getAttribute('href')?.slice(1) ?? '/')
  })
}
