import { toServerAddress } from '@/api/client'
import { getNativeAppConfig } from '@/device/plugins'

/** Names as they must be written, by their lower-case form: only drawings tell the cases of letters apart. */
const names = (list: string): ReadonlyMap<string, string> =>
  new Map(
    list
      .trim()
      .split(/\s+/)
      .map((name) => [name.toLowerCase(), name]),
  )

const elements = names(`
  a abbr address article aside audio b bdi bdo blockquote br button caption center cite code col colgroup dd del
  details dfn div dl dt em figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i iframe img ins kbd label li main
  mark menu nav ol p picture pre q rp rt ruby s samp section small source span strike strong sub summary sup svg table
  tbody td tfoot th thead time tr tt u ul var video wbr
  circle clipPath defs ellipse g line linearGradient mask path polygon polyline radialGradient rect stop tspan use`)

/** What stands inside them is no text for readers. */
const withoutReadableText = names(`
  animate animateMotion animateTransform applet embed head math noembed noframes noscript object script select set style
  template textarea title`)

export const voidElements = names('area base br col embed hr img input link meta param source track wbr')

// "name" is missing on purpose: a picture called "getElementById" would take that function from the page.
const attributes = names(`
  align allowfullscreen alt autoplay bgcolor border cellpadding cellspacing color cols colspan controls datetime dir
  download face for frameborder headers height hidden href hreflang lang loading loop media muted open playsinline
  poster preload rel reversed role rowspan scope size sizes span src srcset start tabindex target title translate
  valign value width
  clip-path clip-rule cx cy d fill fill-opacity fill-rule gradientTransform gradientUnits offset opacity points
  preserveAspectRatio r rx ry stop-color stop-opacity stroke stroke-dasharray stroke-linecap stroke-linejoin
  stroke-opacity stroke-width transform viewBox x x1 x2 y y1 y2`)

/** Undefined when no element may have the attribute. */
export const toElementAttribute = (name: string): string | undefined =>
  toCommonAttribute(name) ?? attributes.get(name.toLowerCase())

/** The attributes that components pass on to their element, whatever they declare. */
export const toCommonAttribute = (name: string): string | undefined =>
  /^(?:class|style|id|(?:aria|data)-[\w.-]+)$/i.test(name) ? name.toLowerCase() : undefined

/** True for names that are no words of HTML: an element of such a name has no powers. */
export function isUnknownToBrowser(name: string): boolean {
  if (!/^[a-z][\w-]*$/i.test(name)) return false
  return name.includes('-') ? !customElements.get(name) : document.createElement(name) instanceof HTMLUnknownElement
}

/** What of an element is drawn: itself, only its content, or nothing. */
export function judgeElement(name: string): { element: string } | 'content' | 'nothing' {
  const lowered = name.toLowerCase()
  if (withoutReadableText.has(lowered)) return 'nothing'
  const element = elements.get(lowered) ?? (isUnknownToBrowser(lowered) && lowered)
  return element ? { element } : 'content'
}

/** The scheme under which other applications open this one. */
const ownScheme = () => getNativeAppConfig().deepLinks.intents.pushIntent.replace(/\/\/.*/s, '')

/** The address as browsers read it, or undefined when it could do anything but show a page, a file, a call or a mail. */
export function checkAddress(written: string): string | undefined {
  // Browsers leave out control characters, so "java\nscript:" is a scheme.
  // oxlint-disable-next-line no-control-regex
  const address = written.replace(/[\u0000-\u001F\u007F]/g, '').trim()
  const scheme = /^[a-z][a-z\d+.-]*:/i.exec(address)?.[0].toLowerCase()
  return !scheme || /^(?:https?|tel|mailto):$/.test(scheme) || scheme === ownScheme() ? address : undefined
}

function checkSourceSet(list: string): string | undefined {
  const sources = list.split(/,\s+/).map((source) => checkAddress(source))
  return sources.every(Boolean) ? sources.map((source = '') => toServerAddress(source)).join(', ') : undefined
}

const withServerPictures = (style: string) =>
  style.replace(/(url\(\s*["']?)([^"')\s]+)/gi, (_, start: string, address: string) => start + toServerAddress(address))

/** What an attribute or a property of that name may get of a text's value; undefined leaves it out. */
export function checkNamedValue(name: string, value: unknown): unknown {
  if (typeof value !== 'string') return value ?? undefined
  // What the text shows lies on its server. Links do not go through here: a path may be a page of the application.
  if (/(?:src|poster)$/i.test(name)) return toServerAddress(checkAddress(value) ?? '') || undefined
  if (/(?:href|url|link|address)$/i.test(name)) return checkAddress(value)
  if (name.toLowerCase() === 'srcset') return checkSourceSet(value)
  return name.toLowerCase() === 'style' ? withServerPictures(value) : value
}
