/*
 * Packs two real lists of names, writes each result to disk and imports it, so that its exports
 * can be compared with those of the source.
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, resolve } from 'node:path'
import { expect, it } from 'vitest'
import { packNamesIn } from '.'

it.each([
  { file: 'src/core/app/i18n/keys.ts', load: () => import('@/core/app/i18n/keys') },
  { file: 'src/core/routing/routeNames.ts', load: () => import('@/core/routing/routeNames') },
])('changes nothing for those who read $file', async ({ file, load }) => {
  const code = readFileSync(file, 'utf8')
  // Without anything packed the empty text would pass the length check; the comparison of exports
  // is what notices it.
  const packed = packNamesIn(file, code) ?? ''
  expect(packed.length).toBeLessThan(code.length / 1.5)

  const folder = resolve('.cache/packed-names')
  const packedFile = resolve(folder, basename(file))
  mkdirSync(folder, { recursive: true })
  writeFileSync(packedFile, packed)
  // Through JSON both modules become plain objects, compared by their data alone.
  const dataOf = async (module: Promise<object>) => JSON.parse(JSON.stringify(await module)) as object
  expect(await dataOf(import(/* @vite-ignore */ packedFile))).toEqual(await dataOf(load()))
})
