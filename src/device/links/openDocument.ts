import { getNativeAppConfig, getPhonePlugins } from '@/device/plugins'
import { findLinkTarget } from './linkTarget'
import { getMirrors } from './ownAddresses'
import { showInApp } from './showInApp'

const openedInThisTurn = new Set<string>()

function findTarget(address: string, isBlank: boolean) {
  const { appOrigin, deepLinks } = getNativeAppConfig()
  return findLinkTarget(address, { appOrigin, mirrors: getMirrors(), intents: deepLinks.intents }, isBlank)
}

export const opensInApp = (address: string, isBlank: boolean) => findTarget(address, isBlank)?.opens === 'in-app'

/**
 * Follows a link: inside the application, or in the phone's browser.
 * Throws when the phone has no application for the URL.
 */
export function openDocument(address: string, event?: Event, isBlank = false): void {
  const target = findTarget(address, isBlank)
  if (!target) return
  event?.preventDefault()

  // A banner and the page around it may both hand over the URL of one tap.
  if (openedInThisTurn.has(address)) return
  openedInThisTurn.add(address)
  setTimeout(() => openedInThisTurn.delete(address))

  if (target.opens === 'in-app') showInApp(target.path)
  else if (target.opens === 'outside') openInSystemBrowser(target.address)
}

export function openInSystemBrowser(address: string): void {
  const { browser } = getPhonePlugins()
  if (!browser) throw new Error('The phone offers no browser. The link stays closed.')
  browser.open(address, '_system')
}
