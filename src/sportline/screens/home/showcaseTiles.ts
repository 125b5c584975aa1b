/*
 * Turns an item of the server's menu into a tile that is ready to draw. The item is untrusted in
 * shape: the icon name, the class and the route parameters are checked one by one, and a bad one
 * is replaced by nothing or an empty object, so the rest of the tile survives. Theme, image host
 * and the promotions setting come in as arguments, which keeps the functions free of stores.
 */
import { parseRouteParams, type NavigationItem } from '@/core/app/stores/navigation'
import { isIconNameValue, isString } from '@/core/guards'
import { logger } from '@/core/logging'
import { IconSize, type IconName } from '@/ui-kit/enums'

export interface ShowcaseTile {
  key: string
  name: string
  /** The tile's kind, which gives it its colours and its name in the click map. */
  className: string | undefined
  icon: { name: IconName; size: IconSize | undefined } | undefined
  image: { src: string; width: string; height: string } | undefined
  location: { name: string; params: Record<string, string> }
  isHighlighted: boolean
}

export interface TileSurroundings {
  theme: string
  imageCdnUrl: string
  isPromotionsHighlightLinkEnabled: boolean
}

/**
 * A kind that is missing here is counted under its own class name.
 */
const clickMapNames = new Map([
  ['live', 'LiveBets'],
  ['cherry', 'SLOTS'],
  ['roulette', 'LIVE'],
  ['betgames', 'BetGames'],
  ['tv', 'virtualSports'],
  ['cybersport', 'eSports'],
  ['fastgames', 'quickBets'],
  ['actions', 'promo'],
])

/** The counters that a tap on a tile of this kind raises, in their order. */
export function getClickMapNames(className: string | undefined): string[] {
  if (!className) return []
  return className === 'zero-margin' ? [className, 'margin_0'] : [clickMapNames.get(className) ?? className]
}

function readParams({ props }: NavigationItem): Record<string, string> {
  const text = props?.['routeParams']
  try {
    // Parsing throws on malformed text; catching it here keeps one bad item from breaking the
    // whole row of tiles.
    return parseRouteParams(text)
  } catch {
    logger.error(`showcaseNavigationItems: wrong routeParams: ${String(text)}`)
    return {}
  }
}

function readIcon({ icon }: NavigationItem): ShowcaseTile['icon'] {
  // Spreading an undefined icon gives an empty object, so the name is undefined and the check
  // below answers with no icon.
  const { name, size } = isString(icon) ? { name: icon, size: undefined } : { ...icon }
  return isIconNameValue<IconName>(name)
    ? { name, size: Object.values(IconSize).find((known) => known === size) }
    : undefined
}

function readImage({ iconCdn }: NavigationItem, { theme, imageCdnUrl }: TileSurroundings): ShowcaseTile['image'] {
  if (!iconCdn) return undefined
  const { src, width, height }: Exclude<typeof iconCdn, string> = isString(iconCdn) ? { src: iconCdn } : iconCdn
  // The leading slash is cut because the host's address is expected to end with one:
  // '/icons/{theme}/a.svg' under LIGHT becomes 'icons/light/a.svg' behind it.
  return {
    src: /^https?:/i.test(src) ? src : imageCdnUrl + src.replace(/^\//, '').replace('{theme}', theme.toLowerCase()),
    width: width || 'auto',
    height: height || '24px',
  }
}

export function buildShowcaseTile(item: NavigationItem, surroundings: TileSurroundings): ShowcaseTile {
  const kind = item.props?.['className']
  // A text with blanks would bring foreign classes.
  const className = isString(kind) && /^[a-z\d-]+$/i.test(kind) ? kind : undefined
  return {
    key: `${item.id}-${surroundings.theme}`,
    name: item.caption ?? '',
    className,
    icon: readIcon(item),
    image: readImage(item, surroundings),
    location: { name: item.routeName ?? '', params: readParams(item) },
    isHighlighted: className === 'actions' && surroundings.isPromotionsHighlightLinkEnabled,
  }
}
