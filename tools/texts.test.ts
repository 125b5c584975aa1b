import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

const texts = JSON.parse(readFileSync('backend/demo/texts.json', 'utf8')) as Record<string, unknown>

it('has a demonstration text for every key that the code writes out', () => {
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
    (path) => /\.(?:vue|ts)$/.test(path) && !path.endsWith('.test.ts'),
  )
  const withoutText = sources.flatMap((path) =>
    [...readFileSync(`src/${path}`, 'utf8').matchAll(/(?:\$t|titleOf)\(\s*'([A-Z]\w+)'/g)]
      .filter(([, key = '']) => !Object.hasOwn(texts, key))
      .map(([, key]) => `${key} in ${path}`),
  )
  expect(withoutText).toEqual([])
})
