import { RouteName, TsupisAgreementRouteName } from '@/core/routing'
import { expect, it } from 'vitest'
import { featureRoutes, mainRoutes } from './table'

const paths = new Map([...mainRoutes, ...featureRoutes.flat()].map(({ name, path }) => [name as string, path]))
const names: Readonly<Record<string, string>> = { ...RouteName, ...TsupisAgreementRouteName }
const sources = import.meta.glob<string>(['/src/**/*.{ts,vue}', '!/src/**/{testing,table}/**', '!/src/**/*.test.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

/** Each location that the code writes down: where it is used, its route, and its parameters when they stand beside it. */
const location = /(\bto: |\bpush\w*\()?\{\s*name: \w*RouteName\.(\w+)(?:,\s*params(?:: \{([^}]*)\})?)?/g

function findFaults(source: string): string[] {
  return [...source.matchAll(location)].flatMap(([text, link, member = '', parameters]) => {
    const path = paths.get(names[member] ?? '')
    if (path === undefined) return [`${text}: no such page`]
    // It takes the place of a page that is not there. Nobody is invited to it.
    if (link && member === 'ERROR_NOT_FOUND_404') return [`${text}: an invitation to nowhere`]
    const needed = [...path.matchAll(/:(\w+)(?:\([^)]*\))?(?![\w(?])/g)].map(([, name = '']) => name)
    const isGiven = (name: string) =>
      parameters === undefined ? text.endsWith('params') : new RegExp(`\\b${name}\\b|\\.\\.\\.`).test(parameters)
    return needed.filter((name) => !isGiven(name)).map((name) => `${text}: lacks ${name}`)
  })
}

it('leads every link to a page that exists, with all that its address needs', () => {
  const faults = Object.entries(sources).flatMap(([file, source]) =>
    findFaults(source).map((fault) => `${file} ${fault}`),
  )
  expect(faults).toEqual([])
})
