import { expect, it } from 'vitest'
import { frameParts } from './frameParts'
import { featureRoutes, mainRoutes } from './table'
import { routeFileNames } from './viewRegistry'

const records = [...mainRoutes, ...featureRoutes.flat()]

it('knows every address of the application', () => {
  expect(records).toHaveLength(129)
  expect(new Set(records.map(({ name }) => name)).size).toBe(129)
  const kinds = new Map<string, number>()
  for (const { kind } of records) kinds.set(kind, (kinds.get(kind) ?? 0) + 1)
  expect(Object.fromEntries(kinds)).toEqual({
    modal: 57,
    profile: 41,
    anonymousProfile: 8,
    default: 14,
    blank: 5,
    landing: 1,
    prefetch: 3,
  })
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
  expect([...routeFileNames()].filter((name) => !named.has(name))).toEqual([])
})
