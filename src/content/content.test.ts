/*
 * Runs the CMS and banner stores against stubbed operations, whose answers a test can replace
 * midway or hold back. The first two tests create the computed text before anything is fetched and
 * then check that same object, which shows that an answer reaches a reader who is already there.
 * The last one loads twice, so that the second, failing load has something to lose.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { resetEventsBus } from '@/core/bus'
import { useI18nStore } from '@/core/app/i18n'
import { afterEach, expect, it } from 'vitest'
import { useBannersStore, useCmsStore } from '.'

afterEach(resetEventsBus)

const translated = (ru: string | null, en: string) => ({
  translations: [
    { lang: 'ru_RU', html: ru },
    { lang: 'en_US', html: en },
  ],
})

it('shows a text that was read before it came, in the language of the moment', async () => {
  const { operations } = stubOperations({
    getCmsContentTranslations: () => translated('<p>Правила</p>', '<p>Rules</p>'),
  })
  const cms = useCmsStore()
  // The key goes into a Map together with the language, so even a name that plain objects treat
  // specially is stored like any other.
  const text = cms.getCmsContent(false, () => '__proto__')
  expect([text.value, cms.hasCmsItem('__proto__')]).toEqual([undefined, false])

  await cms.fetchCmsContentTranslation({ key: '__proto__' })
  expect([text.value, cms.hasCmsItem('__proto__')]).toEqual(['<p>Правила</p>', true])
  useI18nStore().locale = 'en_US'
  expect(text.value).toBe('<p>Rules</p>')

  // The language is `en_US` by now, so the empty string is what gets read here, not the null. It
  // counts as present because only undefined means absent.
  operations.getCmsContentTranslations = () => translated(null, '')
  await cms.fetchCmsContentTranslation({ key: 'empty' })
  expect([cms.hasCmsItem('empty'), cms.getCmsContent(false, 'empty').value]).toEqual([true, ''])
  // An empty key never reaches the slots; the computed gives undefined at once.
  expect(cms.getCmsContent(false, '').value).toBeUndefined()
})

it('drops a composed text that was asked for before the page changed', async () => {
  // Replaced when the stub is called. As `answer` is used right after `ask()`, the operation has
  // to be called before `ask` first yields.
  let answer = (_text: object) => {}
  const { calls } = stubOperations({
    getCmsContentSpintaxBatchTranslations: () => new Promise((resolve) => (answer = resolve)),
  })
  const cms = useCmsStore()
  const text = cms.getCmsContent(true, undefined)
  const ask = () =>
    cms.fetchCmsContentSpintaxBatchTranslations({ keys: ['a'], cmsParams: { place: 'x' }, silent: true })

  const former = ask()
  answer(translated('Футбол', ''))
  await former
  expect([text.value, calls[0]?.options]).toEqual(['Футбол', { contentKeys: ['a'], place: 'x' }])

  const late = ask()
  // The reset falls between question and answer: the request remembered 0 resets and finds 1, so
  // its text is dropped.
  cms.resetCmsSpintaxData()
  answer(translated('Футбол', ''))
  await late
  expect(text.value).toBe('')
})

it('keeps texts and banners when the server does not answer', async () => {
  const group = { name: 'top', parameters: [], displayRoutes: [], banners: [] }
  const { operations } = stubOperations({
    getCmsContentSpintaxBatchTranslations: (): object => translated('Теннис', ''),
    getBanners: (): object | null => ({ bannerGroups: [group] }),
  })
  const cms = useCmsStore()
  const banners = useBannersStore()
  const load = () =>
    Promise.all([
      cms.fetchCmsContentSpintaxBatchTranslations({ keys: [], cmsParams: {}, silent: true }),
      banners.loadBanners(),
    ])
  await load()
  // The store swallows this rejection. Otherwise `Promise.all` would reject and the second `load`
  // would fail the test.
  operations.getCmsContentSpintaxBatchTranslations = () => Promise.reject(new Error('offline'))
  operations.getBanners = () => null
  await load()
  expect(cms.getCmsContent(true, '').value).toBe('Теннис')
  expect(banners.bannerGroups).toEqual([group])

  // Unlike a composed text, a failed load of banners is passed on to the caller, yet the former
  // group stays.
  operations.getBanners = () => Promise.reject(new Error('offline'))
  await expect(banners.loadBanners()).rejects.toThrow('offline')
  expect(banners.bannerGroups).toHaveLength(1)
})
