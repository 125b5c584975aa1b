import type { AppRouter } from '@/core/app/stores/router'

/**
 * For dialogs whose closing leaves the page. When the browser's Back has closed one, the router is still undoing that
 * step, and a navigation begun now would start from the wrong history entry.
 */
export async function whenHistoryRests(router: AppRouter): Promise<void> {
  if (!router.isPopStateDetected()) return
  await new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
}
