export interface LinkSettings {
  appOrigin: string
  mirrors: readonly string[]
  intents: { authIntent: string; webIntent: string; pushIntent: string }
}

export type LinkTarget =
  | { opens: 'in-app'; path: string }
  | { opens: 'outside'; address: string }
  /** The URL could run code: it must not even reach the web view. */
  | { opens: 'nothing' }

/**
 * What follows the prefix, or undefined when the URL does not lie below it.
 * The prefix must end where a part of the URL ends: "https://a.test.evil.example" is not below "https://a.test".
 */
export function afterPrefix(address: string, prefix: string): string | undefined {
  if (!prefix || !address.startsWith(prefix)) return undefined
  const rest = address.slice(prefix.length)
  return rest === '' || /^[/?#]/.test(rest) ? rest : undefined
}

/** The path of a page of the application, from what follows one of its own prefixes. */
export function toInAppPath(rest: string): string {
  // The application writes its own addresses with the page behind "#".
  const path = rest.replace(/^\/?#(?=\/)/, '')
  return path.startsWith('/') ? path : `/${path}`
}

/** Undefined for what the web view handles best by itself: anchors, mail, telephone. */
export function findLinkTarget(
  link: string,
  { appOrigin, mirrors, intents }: LinkSettings,
  isBlank: boolean,
): LinkTarget | undefined {
  const address = link.trim()
  // Browsers skip white space and control characters inside a scheme.
  // oxlint-disable-next-line no-control-regex
  const scheme = /^([a-z][a-z\d+.-]*):/i.exec(address.replace(/[\u0000-\u0020]/g, ''))?.[1]?.toLowerCase()
  if (scheme === 'javascript' || scheme === 'vbscript' || scheme === 'data') return { opens: 'nothing' }

  if (!scheme) return findWithoutScheme(address, appOrigin)

  const pushed = afterPrefix(address, intents.pushIntent)
  if (pushed !== undefined) return { opens: 'in-app', path: toInAppPath(pushed) }

  const isWeb = scheme === 'http' || scheme === 'https'
  if (isWeb && isDocument(address)) return { opens: 'outside', address }

  const own = [intents.webIntent, appOrigin, ...mirrors]
    .map((origin) => afterPrefix(address, origin))
    .find((rest) => rest !== undefined)
  if (own !== undefined && !isBlank) return { opens: 'in-app', path: toInAppPath(own) }

  const isForAuthenticator = intents.authIntent !== '' && address.startsWith(intents.authIntent)
  return isWeb || isForAuthenticator ? { opens: 'outside', address } : undefined
}

const isDocument = (address: string) => /\.(pdf|docx)$/i.test(address.replace(/[?#].*$/s, ''))

/**
 * Read as a browser reads it, for which "\\x" is another host and "x" and "../x" are pages beside this one. Left to the
 * web view, each of them would take the application's place.
 */
function findWithoutScheme(address: string, appOrigin: string): LinkTarget | undefined {
  if (address === '' || address.startsWith('#')) return undefined
  const here = 'https://application.invalid'
  try {
    const { origin, href } = new URL(address, here)
    if (origin !== here) return { opens: 'outside', address: href }
    const path = href.slice(here.length)
    return isDocument(path)
      ? { opens: 'outside', address: appOrigin + path }
      : { opens: 'in-app', path: toInAppPath(path) }
  } catch {
    return { opens: 'nothing' }
  }
}
