/*
 * Checks which words a failed load shows: the name of the failed part when one service is silent,
 * and the missing connection only when the browser reports itself offline. Translations come from
 * stubbed operations, so each test decides which texts exist.
 */
import { ApiServiceUnavailableError } from '@/api/client'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useI18nStore } from '@/core/app/i18n'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import LoadFailure from './LoadFailure.vue'
import PageLoadFailure from './PageLoadFailure.vue'

it('says which part of a page one silent service has cost, and nothing of the whole site', async () => {
  // The answer holds no translations, so the expected texts cannot come from it.
  stubOperations({ getTranslations: async () => ({ translations: [] }) })
  const page = mount(PageLoadFailure, { props: { failure: new ApiServiceUnavailableError(), part: 'Частые вопросы' } })
  await vi.waitFor(() => expect(page.text()).toContain('Не удалось загрузить: Частые вопросы'))
  expect(page.text()).toContain('Этот раздел временно недоступен')
})

it.each([
  { isOnline: false, says: 'Проверьте ваше интернет-соединение' },
  { isOnline: true, says: 'Что-то пошло не так' },
])('blames the connection only while the phone has none (online: $isOnline)', async ({ isOnline, says }) => {
  const translations = [{ key: 'DUV2_ERROR_GENERAL_ALERT', value: 'Что-то пошло не так' }]
  stubOperations({ getTranslations: async () => ({ translations }) })
  // The general message is loaded before mounting, since the text is read at once and without
  // waiting.
  await useI18nStore().loadPrimaryKeys()
  // The getter is replaced before the mount, so the component sees the chosen state from its first
  // render.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline)
  expect(mount(LoadFailure).text()).toContain(says)
})
