/*
 * Checks the demonstration files as they are written, before Demo works out times, picks a
 * language or drops what is switched off. All files are flattened once into pairs of place and
 * value, and each test filters that list. Failures therefore name the spot in the file.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { describe, expect, it } from 'vitest'
import { demoFolder, isText, type Language } from './demo.ts'

const files = readdirSync(demoFolder, { recursive: true, encoding: 'utf8' }).filter((name) => name.endsWith('.json'))

/** Everything that the files hold, with the place of each value. */
function* walk(value: unknown, place: string): Generator<[place: string, value: unknown]> {
  // Containers are yielded as well as their members, since a text in two languages is recognised
  // by its whole record.
  yield [place, value]
  if (typeof value !== 'object' || value === null) return
  for (const [name, member] of Object.entries(value)) yield* walk(member, `${place}/${name}`)
}
const everything = files.flatMap((name) => [...walk(JSON.parse(readFileSync(join(demoFolder, name), 'utf8')), name)])

describe('the demonstration data', () => {
  const textsIn = (language: Language) =>
    everything.flatMap(([place, value]) => (isText(value) ? [[place, value[language]] as const] : []))

  it.each([
    ['ru', /["“”„]/],
    ['en', /["«»„]|\w'\w/],
  ] as const)('has the quotation marks and apostrophes of "%s" in its texts', (language, foreign) => {
    const texts = textsIn(language)
    // Guards against an empty pass: if the walk found no texts, the check below would succeed for
    // nothing.
    expect(texts.length).toBeGreaterThan(2_000)
    // Attributes of the markup keep their own marks.
    const wrong = texts.filter(([, text]) => typeof text === 'string' && foreign.test(text.replaceAll(/<[^>]*>/g, '')))
    expect(wrong).toEqual([])
  })

  it('writes no amount once for both languages', () => {
    // A string counts as shared unless its place ends in "/ru" or "/en", so a price with ₽ or €
    // has to stand inside a text in both languages.
    const isShared = ([place, value]: [string, unknown]) => typeof value === 'string' && !/\/(ru|en)$/.test(place)
    expect(everything.filter(isShared).filter(([, value]) => /[₽€]/.test(String(value)))).toEqual([])
  })

  it('names only pictures that there are', () => {
    const named = everything.flatMap(([place, name]) =>
      place.endsWith('/picture') && typeof name === 'string' ? [name.replace(/^\/pictures\//, '')] : [],
    )
    // One known picture proves that the search finds names at all.
    expect(named).toContain('game-darts.svg')
    expect(named.filter((name) => !existsSync(join(demoFolder, 'pictures', name)))).toEqual([])
  })
})
