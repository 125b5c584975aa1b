/** A text of a banner with its amount filled in; nothing for an empty one. */
export function fillMoney(text: string | null, money: string | undefined): string | undefined {
  // By a function, since "$" has a meaning of its own in a replacement string.
  return (money === undefined ? text : text?.replaceAll('{money}', () => money)) || undefined
}

const linkProtocols = new Set(['https:', 'http:', 'tel:', 'mailto:'])

/** A path of the application, a web address, a phone number or an e-mail address; anything else leads nowhere. */
export function toSafeLink(url: string | null): string | undefined {
  if (!url) return undefined
  try {
    return linkProtocols.has(new URL(url, 'https://application.invalid').protocol) ? url : undefined
  } catch {
    return undefined
  }
}
