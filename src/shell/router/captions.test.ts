/*
 * Holds the captions of the demo backend's menus to the titles of the route table. Lists outside
 * the shortcuts are flattened into rows, and a row whose route has a title must match it once its
 * caption has passed through titleOf.
 */
import { expect, it } from 'vitest'
import { lists } from '../../../backend/demo/navigation.json'
import { titleOf } from './record'
import { featureRoutes, mainRoutes } from './table'

interface Item {
  routeName?: string
  caption?: string
  children?: Item[]
}

/** Tabs, tiles, buttons and filters have short words of their own. All other lists are rows of pages. */
const shortcuts = [
  'TOP_NAVIGATION',
  'TOP_SHOWCASE_NAVIGATION',
  'TOP_GAMES_NAVIGATION',
  'BOTTOM_NAVIGATION',
  'SIDEBAR_LEFT_NAVIGATION',
  'SIDEBAR_LEFT_TAB_NAVIGATION',
  'SIDEBAR_RIGHT_NAVIGATION',
  'BOOTSTRAP_NAVIGATION',
  'PROMOTION_CATEGORIES_NAVIGATION',
  'ERROR_404_NAVIGATION',
]

/**
 * Puts an item before its descendants, at whatever depth they lie.
 */
const withChildren = (item: Item): Item[] => [item, ...(item.children ?? []).flatMap(withChildren)]
const rows = Object.entries<Item[]>(lists)
  .filter(([name]) => !shortcuts.includes(name))
  .flatMap(([, items]) => items.flatMap(withChildren))
const titles = new Map<string | undefined, string | undefined>(
  [...mainRoutes, ...featureRoutes.flat()].map(({ name, title }) => [name, title]),
)

it('calls a row of a menu as the page that it opens', () => {
  // Rows without a route name find no title and pass. Gathering the mismatches first makes a
  // failure show them together.
  const renamed = rows.filter(({ routeName, caption = '' }) => {
    // Some pages write their titles themselves.
    const title = titles.get(routeName)
    return title && title !== titleOf(caption)
  })
  expect(renamed).toEqual([])
})
