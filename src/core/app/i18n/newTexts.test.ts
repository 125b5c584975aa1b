import { stubOperations } from '@/api/client/testing/stubOperations'
import { logger } from '@/core/logging'
import { expect, it, vi } from 'vitest'
import texts from '../../../../backend/demo/texts.json'
import { useI18n } from '.'
import { newTexts } from './newTexts'

it.each([
  { server: 'does not know yet', getTranslations: async () => ({ translations: [] }) },
  { server: 'cannot give', getTranslations: () => Promise.reject(new Error('offline')) },
])('shows texts that the server $server, and no blanks', async ({ getTranslations }) => {
  vi.spyOn(logger, 'debug').mockReturnValue()
  stubOperations({ getTranslations })
  const { $t } = useI18n()
  const keys = Object.keys(newTexts)
  const shown = () => keys.map((key) => $t(key))
  await vi.waitFor(() => expect(shown()).toEqual(keys.map((key) => newTexts[key]?.ru)))
})

it('words them as the local back end does', () => {
  expect(texts).toMatchObject(newTexts)
})
