/*
 * Checks that the route table, the frame's parts and the files in `route` folders agree in both
 * directions. A name without a file would otherwise show up only when a navigation tries to load
 * it.
 */
import { expect, it } from 'vitest'
import { frameParts } from './frameParts'
import { featureRoutes, mainRoutes } from './table'
import { routeFileNames } from './viewRegistry'

const records = [...mainRoutes, ...featureRoutes.flat()]

// Of two pages with one name the router forgets the first.
it('gives each page a name of its own', () => {
  const names = records.map(({ name }) => name)
  // A name whose first index differs from its own has occurred before, so the failure lists the
  // repeated names themselves.
  expect(names.filter((name, at) => names.indexOf(name) !== at)).toEqual([])
})

const named = new Set<string>([
  ...frameParts,
  // The kinds of routes name these themselves.
  'DefaultTopBarRouteComponent',
  'RedirectSeoRouteComponent',
  ...records.flatMap((record) =>
    [
      record.component,
      record.topBar,
      record.navigation,
      record.contentLoader,
      record.topAuthorizedSlot,
      record.fixedBar,
      record.prefetch,
      record.seoController,
    ].filter((name) => name !== undefined),
  ),
])

it('has a file for every name in the table and the frame', () => {
  expect([...named].filter((name) => !routeFileNames().has(name))).toEqual([])
})

it('has no file in a route folder that nothing opens', () => {
  // A new file needs a record or a frame part that names it, or this fails.
  expect([...routeFileNames()].filter((name) => !named.has(name))).toEqual([])
})
