/*
 * Checks the translations and the language through the public functions of the module, against a
 * stubbed server that records its calls. A text is read first, which puts its key in line for a
 * request; fake time then moves past the 40 ms wait, and the text is read again. The variable
 * `texts` is what the server knows at that moment, so a test can change the answers between two
 * requests. The second group follows the language from its first value to a change agreed with the
 * server.
 */
import { getApiClient } from '@/api/client'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { provideAnalytics } from '@/core/app/composables/analytics'
import { appEnvironment } from '@/core/env'
import { AppError, convertToBaseError } from '@/core/errors'
import { logger } from '@/core/logging'
import { LocaleDate } from '@/core/utils/date'
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { h, reactive } from 'vue'
import { primaryTranslationKeys, useI18n, useI18nLocale, useI18nStore, usePluralText } from '.'

/** What the server has to say; it leaves out other keys. */
let texts: Record<string, string | null>
let server: ReturnType<typeof createServer>

function createServer() {
  return stubOperations({
    // `Object.hasOwn` matters for a key such as `toString`, which a plain lookup would find on the
    // prototype of the object.
    getTranslations: async ({ keys }: { keys: string[] }) => ({
      translations: keys.filter((key) => Object.hasOwn(texts, key)).map((key) => ({ key, value: texts[key] })),
    }),
    // The answer has no `urlLocale`, so the store falls back to an empty URL prefix.
    doChangeLanguage: async (): Promise<object> => ({ currentLanguageTag: 'en_US' }),
  })
}

const askedKeys = () => server.calls.map(({ options }) => (options as { keys: string[] }).keys)

// The time is faked before a store can start a timer, and the bus is emptied so that no listener
// of an earlier test answers an event.
beforeEach(() => {
  vi.useFakeTimers()
  resetEventsBus()
  texts = {}
  server = createServer()
})
afterEach(() => {
  resetEventsBus()
})

describe('a text', () => {
  it('is drawn anew when it arrives, with its parameters', async () => {
    texts = { GREETING: '{name}, {name}: {count} of {total}', DUV2_ERROR_404_TITLE: 'Not found' }
    // In a plain string replacement `$&` would stand for the match; here it must come through as
    // it is. `{total}` is not among the parameters, so it stays in braces.
    const parameters = reactive({ name: '$& {total}', count: 1 })
    const { $t } = useI18n()
    const page = mount(() =>
      h('p', { title: $t('DUV2_ERROR_404_TITLE') }, [$t('GREETING', parameters), $t('TITLE'), $t('toString')]),
    )
    // The title has a text before the server answers, while each of the three other keys shows
    // five underscores, 15 in all. Later two unknown keys leave 10.
    expect(page.html()).toBe('<p title="Страница не найдена">_______________</p>')

    await useI18nStore().loadPrimaryKeys()
    await vi.advanceTimersByTimeAsync(40)
    expect(page.attributes('title')).toBe('Not found')
    expect(page.text()).toBe('$& {total}, $& {total}: 1 of {total}__________')

    parameters.count = 2
    await vi.advanceTimersByTimeAsync(0)
    expect(page.text()).toContain(': 2 of')
  })

  it('is asked for 40 ms after the last new key of a burst, in one request', async () => {
    const { $t } = useI18n()
    // The keys come 10 ms apart, so each starts the wait of 40 ms anew. Reading a key twice, or
    // reading `DUV2_BETS`, adds nothing to the request, and the keys keep the order in which they
    // were read.
    for (const key of ['C', 'A', 'B']) {
      await vi.advanceTimersByTimeAsync(10)
      $t(key)
      $t(key, { count: 1 })
      $t('DUV2_BETS')
    }
    await vi.advanceTimersByTimeAsync(39)
    expect(server.calls).toEqual([])
    await vi.advanceTimersByTimeAsync(1)
    expect(server.calls).toEqual([
      { name: 'getTranslations', options: { keys: ['C', 'A', 'B'], mobile: true }, silent: true },
    ])
    // The server did not know them; asking again would not help.
    $t('A')
    await vi.advanceTimersByTimeAsync(1_000)
    expect(server.calls).toHaveLength(1)
  })

  it('is asked for again after a failure: with the next new key, and with the next refresh', async () => {
    const { getTranslations } = server.operations
    const { $t } = useI18n()
    const log = vi.spyOn(logger, 'error').mockReturnValue()
    server.operations.getTranslations = () => Promise.reject(new Error('offline'))
    // The request for `A` fails, so the one that `B` sets off carries both keys.
    for (const key of ['A', 'B']) {
      $t(key)
      await vi.advanceTimersByTimeAsync(40)
    }
    expect(askedKeys()).toEqual([['A'], ['A', 'B']])
    await vi.waitFor(() => expect(log).toHaveBeenCalledTimes(2))

    server.operations.getTranslations = getTranslations
    texts = { A: 'late' }
    const bus = useEventsBus()
    bus.initialize()
    // The refresh sends two requests, one for the primary keys and one for the failed ones. The
    // server now answers without `B`, which settles that key too, so the login afterwards asks for
    // the primary keys alone and makes the fifth call.
    bus.emit(AppBusEvent.SYNC_STORE_STATE, { silent: true })
    await vi.waitFor(() => expect($t('A')).toBe('late'))
    expect(askedKeys().slice(2)).toEqual([primaryTranslationKeys, ['A', 'B']])
    bus.emit(AppBusEvent.USER_LOGIN, {})
    await vi.waitFor(() => expect(server.calls).toHaveLength(5))
    expect(server.calls[4]).toMatchObject({ options: { keys: primaryTranslationKeys }, silent: true })
  })

  it('comes in the language of the guest when the customer before had another', async () => {
    texts = { GREETING: 'Hello' }
    const i18n = useI18nStore()
    i18n.setLocale('en_US')
    const { $t } = useI18n()
    $t('GREETING')
    await vi.advanceTimersByTimeAsync(40)
    expect($t('GREETING')).toBe('Hello')

    texts = { GREETING: 'Привет' }
    // A text that has already arrived must be asked for again after a change of locale, or the
    // guest would go on reading `Hello`.
    i18n.setLocale('ru_RU')
    const bus = useEventsBus()
    bus.initialize()
    bus.emit(AppBusEvent.USER_LOGOUT, {})
    await vi.waitFor(() => expect($t('GREETING')).toBe('Привет'))
  })

  // Russian goes by the last digits: 21 is like 1 and 22 like 2, but 11, 12 and 111 take the form
  // for many. English has one form for 1 and uses the form for many otherwise, also for 21. The
  // sign does not count, as -1 shows.
  it.each([
    { locale: 'ru_RU', counts: [1, 21, -1], text: 'день' },
    { locale: 'ru_RU', counts: [2, 22, 104], text: 'дня' },
    { locale: 'ru_RU', counts: [0, 5, 11, 12, 111], text: 'дней' },
    { locale: 'en_US', counts: [1], text: 'день' },
    { locale: 'en_US', counts: [0, 2, 21], text: 'дней' },
  ])('for $counts in $locale is "$text"', async ({ locale, counts, text }) => {
    texts = { DAYS_ONE: '{count} день', DAYS_TWO: '{count} дня', DAYS_MANY: '{count} дней' }
    useI18nStore().setLocale(locale)
    const getPluralText = usePluralText()
    // This first call only gets the forms requested; its own result is still a blank.
    getPluralText('DAYS', 1)
    await vi.advanceTimersByTimeAsync(40)
    expect(counts.map((count) => getPluralText('DAYS', count))).toEqual(counts.map((count) => `${count} ${text}`))
  })

  it('serves dates and errors as well', async () => {
    texts = { DUV2_MONTH_MARCH_GENITIVE: 'марта', DUV2_MONTH_MARCH_SHORT: 'мар', DUV2_TECHNICAL_ERROR: 'Sorry' }
    // Months and the technical error are among the primary keys, so this single load serves both,
    // as the count of one call confirms.
    await useI18nStore().loadPrimaryKeys()
    expect(LocaleDate.create(new Date(2024, 2, 5), 'dd MMMM, MM').toFullLocaleDate()).toBe('5 марта, мар')
    expect(convertToBaseError(new AppError({ message: 'BTR_DUV2_TECHNICAL_ERROR' })).message).toBe('Sorry')
    expect(server.calls).toHaveLength(1)
  })
})

describe('the language', () => {
  // An empty stored value counts as none and gives way to the environment; without either, the
  // locale is Russian.
  it.each([
    { stored: 'en_US', environment: 'de_DE', locale: 'en_US', lang: 'en' },
    { stored: '', environment: 'de_DE', locale: 'de_DE', lang: 'de' },
    { stored: undefined, environment: undefined, locale: 'ru_RU', lang: 'ru' },
  ])('starts as $locale with "$stored" in the storage', ({ stored, environment, locale, lang }) => {
    if (stored !== undefined) localStorage.setItem('lang', stored)
    // The store reads both sources once, when it is created, so they have to be set before
    // `useI18nLocale` is called.
    appEnvironment.ENV_LANGUAGE = environment
    const current = useI18nLocale()
    expect(current.locale.value).toBe(locale)
    expect(current.lang.value).toBe(lang)
    expect(appEnvironment).toMatchObject({ ENV_LANGUAGE: locale, [`ENV_LANGUAGE_${locale.toUpperCase()}`]: '1' })
  })

  it('changes when the server has agreed', async () => {
    const clickMap = vi.fn()
    provideAnalytics({ push: vi.fn(), clickMap })
    const reload = vi.spyOn(window.location, 'reload').mockImplementation(() => {})
    const i18n = useI18nStore()
    i18n.setLanguageSelectorPlace('footer')

    // `ru-RU` is the current `ru_RU` once the hyphen is replaced, and an empty tag names no
    // language, so neither reaches the server, the analytics or the reload.
    await i18n.setLanguageTag({ languageTag: 'ru-RU', reload: true, textMetrics: 'RU' })
    await i18n.setLanguageTag({ languageTag: '', reload: true, textMetrics: 'RU' })
    expect(server.calls).toEqual([])

    const { doChangeLanguage } = server.operations
    server.operations.doChangeLanguage = () => Promise.reject(new Error('offline'))
    const change = { languageTag: 'en-US', reload: true, textMetrics: 'EN' }
    await expect(i18n.setLanguageTag(change)).rejects.toThrow('offline')
    expect(i18n.locale).toBe('ru_RU')
    expect(clickMap).not.toHaveBeenCalled()
    expect(reload).not.toHaveBeenCalled()

    // The session changes while the request is under way, so its answer belongs to the customer
    // before and must change nothing.
    server.operations.doChangeLanguage = () => {
      getApiClient().changeSession()
      return doChangeLanguage()
    }
    await i18n.setLanguageTag(change)
    expect(i18n.locale).toBe('ru_RU')
    expect(reload).not.toHaveBeenCalled()

    server.operations.doChangeLanguage = doChangeLanguage
    await i18n.setLanguageTag(change)
    // The tag is sent with its hyphen, but the locale that is kept, stored and put into the
    // headers is the one in the server's answer.
    expect(server.calls.at(-1)).toEqual({ name: 'doChangeLanguage', options: { languageTag: 'en-US' }, silent: false })
    expect(i18n).toMatchObject({ locale: 'en_US', lang: 'en', currentUrlPrefix: '' })
    expect(localStorage.getItem('lang')).toBe('en_US')
    const languageHeader = { 'x-app-language': 'en_US' }
    expect(server.headers).toEqual({ graphql: languageHeader, rest: languageHeader })
    expect(clickMap).toHaveBeenCalledExactlyOnceWith({ language: { footer: 'en' } })
    expect(reload).toHaveBeenCalledOnce()
  })
})
