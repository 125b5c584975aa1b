import { stubOperations } from '@/api/client/testing/stubOperations'
import { appEnvironment } from '@/core/env'
import { expect, it, onTestFinished, vi } from 'vitest'
import texts from '../../../../backend/demo/texts.json'
import { useI18n, useI18nStore } from '.'
import { newTexts } from './newTexts'

it.each([
  { locale: 'ru_RU', language: 'ru' },
  { locale: 'en_US', language: 'en' },
] as const)('shows texts that the server does not know yet in $locale, and no blanks', async ({ locale, language }) => {
  stubOperations({ getTranslations: () => ({ translations: [] }) })
  useI18nStore().setLocale(locale)
  onTestFinished(() => void delete appEnvironment.ENV_LANGUAGE)
  const { $t } = useI18n()
  const shown = () => Object.fromEntries(Object.keys(newTexts).map((key) => [key, $t(key)]))
  const expected = Object.entries(newTexts).map(([key]) => [key, texts[key as keyof typeof texts][language]])
  await vi.waitFor(() => expect(shown()).toEqual(Object.fromEntries(expected)))
})

it('words them as the local back end does', () => {
  expect(texts).toMatchObject(newTexts)
})
