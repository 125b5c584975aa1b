import { expect, it } from 'vitest'
import { notBuilt } from './notBuilt'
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

it('has a file for every name in the table, or the name on the list of what is still missing', () => {
  const named = new Set(
    records.flatMap((record) =>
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
  )
  const files = routeFileNames()
  // Whoever builds a page need not touch the list, so that work side by side does not meet in it.
  const excused = new Set<string>(Object.values(notBuilt).flat())
  expect([...named].filter((name) => !files.has(name) && !excused.has(name))).toEqual([])
})
