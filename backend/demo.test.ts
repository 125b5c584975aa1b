import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { demoFolder, type Language, type Text } from './demo.ts'
import { findStrayAmounts } from './testAmounts.ts'

const files = readdirSync(demoFolder, { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.json'))

function textsIn(value: unknown): Text[] {
  if (typeof value !== 'object' || value === null) return []
  return 'ru' in value && 'en' in value ? [value as Text] : Object.values(value).flatMap(textsIn)
}

it.each(files)('%s writes amounts as the client does', (file) => {
  const texts = textsIn(JSON.parse(readFileSync(`${demoFolder}/${file}`, 'utf8')))
  const strayIn = (language: Language) => texts.flatMap((text) => findStrayAmounts(text[language], language))
  expect([...strayIn('ru'), ...strayIn('en')]).toEqual([])
})
