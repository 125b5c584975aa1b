import { stubOperations } from '@/api/client/testing/stubOperations'
import { expect, it, vi } from 'vitest'
import texts from '../../../../backend/demo/texts.json'
import { useI18n } from '.'
import { newTexts } from './newTexts'

it('shows texts that the server does not know yet, and no blanks', async () => {
  stubOperations({ getTranslations: () => ({ translations: [] }) })
  const { $t } = useI18n()
  const keys = Object.keys(newTexts)
  const shown = () => keys.map((key) => $t(key))
  await vi.waitFor(() => expect(shown()).toEqual(keys.map((key) => newTexts[key]?.ru)))
})

it('words them as the local back end does', () => {
  expect(texts).toMatchObject(newTexts)
})
