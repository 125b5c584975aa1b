/*
 * Turns entries of the server's menus into tabs and checks whether an unknown value is a tab. An
 * entry's route name and parameters become a location, which the router resolves to the tab's
 * address. Neither broken parameters nor an unknown page stops the mapping: the first count as
 * empty, the second leaves the tab without href.
 */
import type { RouteLocationRaw, Router } from 'vue-router'
import { isObject } from '@/core/guards'
import { logger } from '@/core/logging'
import { parseRouteParams } from '@/core/app/stores/navigation'
import type { VBadgeProps } from '../base/VBadgeProps'
import type { VIconProps } from '../icons'
import { resolveTarget } from './resolveTarget'

/** One tab of a strip; further fields go to the tab's button. */
export interface TabItem {
  id: string
  label: string
  icon?: VIconProps
  badge?: VBadgeProps
  isPromotionsHighlighted?: boolean
  isDazod?: boolean
  disabled?: boolean
  href?: string
  [property: string]: unknown
}

/**
 * Checks id, label and disabled only; icon, badge and further fields pass unseen, so a caller
 * can't rely on their types.
 */
export function isTabItem(value: unknown): value is TabItem {
  return (
    isObject(value) &&
    typeof value['id'] === 'string' &&
    typeof value['label'] === 'string' &&
    ['undefined', 'boolean'].includes(typeof value['disabled'])
  )
}

/** What a tab needs of an entry of the server's menus. */
interface MenuEntry {
  id: string
  caption?: string | undefined
  routeName?: string | undefined
  props?: Readonly<Record<string, string | number | boolean>> | undefined
}

/** Where an entry leads. */
export function getMenuEntryLocation({ routeName, props }: MenuEntry): RouteLocationRaw {
  // Without a route name the key is left out altogether rather than set to undefined.
  return { ...(routeName && { name: routeName }), params: readParameters(props?.['routeParams']) }
}

export function mapNavigationItemToTabItem(item: MenuEntry, router: Pick<Router, 'resolve'>): TabItem {
  const { caption = '', props = {} } = item
  const target = resolveTarget(router, getMenuEntryLocation(item))
  return {
    id: item.id,
    label: caption,
    ...(target && { href: target.href }),
    ...(typeof props['isDazod'] === 'boolean' && { isDazod: props['isDazod'] }),
  }
}

/**
 * A failure to parse is logged and ends here, so one bad entry can't break the whole menu.
 */
function readParameters(text: string | number | boolean | undefined): Record<string, string> {
  try {
    return parseRouteParams(text)
  } catch {
    logger.error(`mapNavigationItemToTabItem: wrong routeParams: ${String(text)}`)
    return {}
  }
}
