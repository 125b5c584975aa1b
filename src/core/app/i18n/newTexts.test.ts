/*
 * Checks that the texts in `newTexts` fill in when the server leaves a key out or fails
 * altogether, in the language of the locale, and that their wording agrees with the demo back end.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { logger } from '@/core/logging'
import { expect, it, vi } from 'vitest'
import texts from '../../../../backend/demo/texts.json'
import { useI18n, useI18nStore } from '.'
import { newTexts } from './newTexts'

const knowsNone = async () => ({ translations: [] })
const fails = () => Promise.reject(new Error('offline'))

it.each([
  { server: 'does not know yet', locale: 'ru_RU', language: 'ru', getTranslations: knowsNone },
  { server: 'does not know yet', locale: 'en_US', language: 'en', getTranslations: knowsNone },
  { server: 'cannot give', locale: 'en_US', language: 'en', getTranslations: fails },
] as const)('shows texts that the server $server in $locale, and no blanks', async (row) => {
  vi.spyOn(logger, 'error').mockReturnValue()
  stubOperations({ getTranslations: row.getTranslations })
  useI18nStore().setLocale(row.locale)
  const { $t } = useI18n()
  const shown = () => Object.fromEntries(Object.keys(newTexts).map((key) => [key, $t(key)]))
  // The expected words come from the demo texts, so a key that is missing there makes this line
  // throw.
  const expected = Object.entries(newTexts).map(([key]) => [key, texts[key as keyof typeof texts][row.language]])
  // Reading a text is also what requests it, so the check is repeated until the answer or the
  // failure has come in.
  await vi.waitFor(() => expect(shown()).toEqual(Object.fromEntries(expected)))
})

it('words them as the local back end does', () => {
  expect(texts).toMatchObject(newTexts)
})
