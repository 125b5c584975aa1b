import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

const texts = JSON.parse(readFileSync('backend/demo/texts.json', 'utf8')) as Record<string, unknown>

const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
  (path) => /\.(?:vue|ts)$/.test(path) && !path.endsWith('.test.ts'),
)

it('has a demonstration text for every key that the code writes out', () => {
  const withoutText = sources.flatMap((path) =>
    [...readFileSync(`src/${path}`, 'utf8').matchAll(/(?:\$t|titleOf)\(\s*'([A-Z]\w+)'/g)]
      .filter(([, key = '']) => !Object.hasOwn(texts, key))
      .map(([, key]) => `${key} in ${path}`),
  )
  expect(withoutText).toEqual([])
})

it('quotes by <q>, which has the marks of the language, and never by marks in a template', () => {
  expect(sources.filter((path) => /"\{\{|\}\}"/.test(readFileSync(`src/${path}`, 'utf8')))).toEqual([])
})
