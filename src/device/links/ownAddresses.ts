import { getNativeAppConfig } from '@/device/plugins'
import { afterPrefix, toInAppPath } from './linkTarget'

let mirrors: readonly string[] = []

/** The domains that the application may go over to: notes and links name whichever is in force for their writer. */
export function setMirrors(origins: readonly string[]): void {
  mirrors = origins
}

export const getMirrors = (): readonly string[] => mirrors

/** The page that an address of the application names; undefined for any other address. */
export function findOwnPage(address: string): string | undefined {
  const { appOrigin, deepLinks } = getNativeAppConfig()
  const { pushIntent, webIntent } = deepLinks.intents
  const rest = [pushIntent, webIntent, appOrigin, ...mirrors]
    .map((prefix) => afterPrefix(address, prefix))
    .find((found) => found !== undefined)
  return rest === undefined ? undefined : toInAppPath(rest)
}

/** Such a page tells how a payment has ended. From outside, anybody could tell a customer that money has come. */
export const isPaymentOutcomePage = (path: string): boolean =>
  // Tabs and line breaks go when the path becomes the page's URL.
  /^\/(deposit(ok|process|fail)|withdrawalok)/i.test(path.replace(/\s/g, ''))
