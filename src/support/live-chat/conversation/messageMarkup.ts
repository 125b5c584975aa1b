import { Parser } from 'htmlparser2'

/** All that a chat text can hold. It never reaches the CMS renderer, which knows components and actions. */
export type MessagePiece =
  | { kind: 'text'; text: string }
  | { kind: 'break' }
  | { kind: 'link'; href: string; target: string | undefined; pieces: MessagePiece[] }
  | { kind: 'faq'; pieces: MessagePiece[] }

/** Marks the link to the FAQ in the greeting. */
export const faqLinkClass = 'cms-contact__chat--link'

const lineBreak = /\r\n|\n\r|\r|\n/g
const webAddress = /(\b(?:https?|ftp|vezadir|otpauth):\/\/[\w@!#%&+,./:;=?|~-]*[\w@#%&+,./=|~-])/i
// Tried only at the beginning of a word: else a long word is searched anew from each of its letters.
const emailAddress = /(?<![\w.])[\w.]+@[a-z_]+\.[a-z]{2,6}/gi
/** Browsers read "//" and "/\" as another host, also with white space between the two. */
const allowedAddress = /^(?:(?:https?|ftp|vezadir|otpauth):\/\/|mailto:|\/(?![\s/\\]))/i

function linkWebAddress(address: string): string {
  // "&copy=1" in a query is no character reference.
  const written = address.replace('file://', 'https://').replace(/&(?!#?\w+;)/g, '&amp;')
  return `<a href="${written}" target="_blank">${written}</a>`
}

const linkEmailAddresses = (text: string) => text.replace(emailAddress, '<a href="mailto:$&">$&</a>')

function toMarkup(text: string): string {
  const broken = text.replace(lineBreak, '<br>$&')
  // A text with a link of its own is markup already, which the service may have escaped.
  if (text.includes('href=')) return broken.replace(/&gt;/gi, '>').replace(/&lt;/gi, '<')
  // Splitting by a pattern with one group gives the matches at the odd places.
  return broken
    .split(webAddress)
    .map((part, index) => (index % 2 === 1 ? linkWebAddress(part) : linkEmailAddresses(part)))
    .join('')
}

function readLink(tag: string, attributes: Readonly<Record<string, string>>) {
  const { href = '', target, class: classes = '' } = attributes
  const pieces: MessagePiece[] = []
  if (classes.split(/\s+/).includes(faqLinkClass)) return { kind: 'faq', pieces } as const
  return tag === 'a' && allowedAddress.test(href) ? ({ kind: 'link', href, target, pieces } as const) : undefined
}

/** Line breaks and links are kept or made; of every other tag only the text remains. */
export function readMessage(text: string): MessagePiece[] {
  const message: MessagePiece[] = []
  /** For each open tag, where its content goes. */
  const places: MessagePiece[][] = []
  const place = () => places.at(-1) ?? message

  function addText(added: string) {
    const last = place().at(-1)
    if (last?.kind === 'text') last.text += added
    else place().push({ kind: 'text', text: added })
  }

  function openTag(tag: string, attributes: Record<string, string>) {
    if (tag === 'br') place().push({ kind: 'break' })
    const link = place() === message ? readLink(tag, attributes) : undefined
    if (link) message.push(link)
    places.push(link?.pieces ?? place())
  }

  new Parser({ ontext: addText, onopentag: openTag, onclosetag: () => void places.pop() }).end(toMarkup(text))
  return message
}
