/*
 * Opens the line's catalogue in a window for the records that were clicked. `openCatalogue`
 * doesn't look at who clicked or how, so `isCatalogueClick` has to be asked first.
 */
import { isSafeApiAddress, useRootStore } from '@/core/app/stores/root'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import type { CatalogClick } from '@/core/bus'
import { openWindow } from '@/core/utils/dom'

const notConfigured = `duv2.sportline.catalog.url is not configured!
      Set it at /siteconfig#/system/properties2?group=DUV2%20Sportline`

/** With the Ctrl key, a developer's click opens what was clicked in the line's catalogue. */
export function isCatalogueClick({ ctrlKey }: MouseEvent): boolean {
  return ctrlKey && useRootStore().isDevIP
}

export function openCatalogue(click: MouseEvent, ids: Record<string, CatalogClick['payload']['eventId']>): void {
  click.preventDefault()
  click.stopPropagation()
  const address = useSiteConfigStore().sportLineBlock?.sportlineCatalogUrl
  // By now the click is already stopped, so a bad setting doesn't let it through to the page.
  if (!address || !isSafeApiAddress(address)) throw new Error(notConfigured)
  // Ids that are absent or 0 are left out: { league: 25, event: 0 } gives `league=25`.
  const query = Object.entries(ids).flatMap(([name, id]) => (id ? `${name}=${encodeURIComponent(id)}` : []))
  openWindow(`${address}?${query.join('&')}`)
}
