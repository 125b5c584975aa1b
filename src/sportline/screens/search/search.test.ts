/*
 * Tests the search from its text helpers up to the mounted page. The first cases cover normalizing
 * and highlighting, and the next ones run `findEvents` on spoilt answers from a test backend. The
 * page tests replace `searchEvents` with a mock that leaves each request open, so a test can
 * answer or fail requests in the order it needs, while fake timers stand in for the pause in
 * typing.
 */
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { logger } from '@/core/logging'
import { useAnalytics } from '@/device/services/analytics'
import { getBetlineApi } from '@/sportline/data'
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { h } from 'vue'
import { mountOnPage } from '../testing/mountOnPage'
import { findEvents } from './findEvents'
import HighlightedText from './HighlightedText.vue'
import SearchRoutePage from './route/SearchRoutePage.vue'
import { normalizeQuery } from './searchQuery'

const connected = useBackendInTests({ line: { frozen: true, live: 30 } })

// In the first case the hyphen and the spaces around it shrink to one space, and the "!" becomes a
// trailing space that is trimmed. The quotes in the last case are not ASCII, so they stay.
it.each([
  { typed: '  North -  South! ', query: 'North South' },
  { typed: 'a@b_c[d]`e~f/g:h?i\\j', query: 'a@b c d e f g h i j' },
  { typed: '«Орбита»', query: '«Орбита»' },
])('asks for "$query"', ({ typed, query }) => {
  expect(normalizeQuery(typed)).toBe(query)
})

// Words of the search text are marked separately, whatever their case, and also inside a longer
// word: "Northside" gives "North" and "side". A hyphen does not part words here, so "north-south"
// finds nothing in "North South".
it.each([
  { text: 'North — Northside', searchText: 'NORTH side', marked: ['North', 'North', 'side'] },
  { text: '<img src=x> {{1}} (a.b)', searchText: 'img (a.', marked: ['img', '(a.'] },
  { text: 'North South', searchText: 'north-south ', marked: [] },
])('marks $marked in "$text" and leaves it plain text', ({ text, searchText, marked }) => {
  const name = mount(HighlightedText, { props: { text, searchText } })
  // Equal text shows that "<img" was not parsed as markup and that no piece was lost in the
  // splitting.
  expect(name.element.textContent).toBe(text)
  expect(name.findAll('.highlighted-text').map((mark) => mark.text())).toEqual(marked)
})

describe('an answer', () => {
  it('loses only its malformed events', async () => {
    vi.spyOn(logger, 'error').mockReturnValue()
    // The first two events of a genuine answer are spoilt in different ways, one by a null name
    // and one by another league id; the rest stay as they came.
    const [broken, orphan, ...sound] = (await getBetlineApi().searchEvents({ query: 'лига' })) as object[]
    const answer = [{ ...broken, name: null }, { ...orphan, league: { id: 987_654 } }, ...sound]
    connected.server.backend.mishaps.add({ kind: 'answer', operation: '/api-2/betline/search', answer })
    const { live = [], prematch = [] } = (await findEvents('лига')) ?? {}
    expect(live.length).toBeGreaterThan(0)
    // The sum over both lists shows that exactly the two spoilt events are gone.
    expect(live.length + prematch.length).toBe(sound.length)
  })

  it('that cannot be read counts as nothing found', async () => {
    vi.spyOn(logger, 'error').mockReturnValue()
    const operation = '/api-2/betline/search'
    // An object in place of an array fails the `isArray` check in `readResults`.
    connected.server.backend.mishaps.add({ kind: 'answer', operation, answer: { events: [] } })
    // Null would be wrong here, since it stands for a request without an answer.
    expect(await findEvents('лига')).toEqual({ live: [], prematch: [] })
  })
})

describe('the page', () => {
  let found: unknown
  let asked: { query: string; answer: (events: unknown) => void; fail: (error: Error) => void }[]
  let reports: unknown[]

  beforeEach(async () => {
    await useSiteConfigStore().updateSiteConfigSettings()
    // Fetched before `searchEvents` is mocked; afterwards the call would stay open until a test
    // answered it.
    found = await getBetlineApi().searchEvents({ query: 'лига' })
    await connected.server.settle()
    asked = []
    reports = []
    // Each call stays pending, and its resolve and reject functions are kept in `asked` in the
    // order of the calls.
    vi.spyOn(getBetlineApi(), 'searchEvents').mockImplementation(
      ({ query }) => new Promise((answer, fail) => asked.push({ query, answer, fail })),
    )
    vi.spyOn(useAnalytics(), 'push').mockImplementation((_goal, report) => reports.push(report?.['searchDetails']))
    // Comes last, so that the awaited steps above still run on real timers.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  })
  afterEach(() => void vi.useRealTimers())

  function openSearch() {
    const opened = mountOnPage(() => h(SearchRoutePage), { isBare: true })
    // The default pause equals the typing pause, so the search has started when this returns. A
    // shorter one leaves it waiting.
    async function type(text: string, pause = 500): Promise<void> {
      await opened.page.find('input').setValue(text)
      await vi.advanceTimersByTimeAsync(pause)
    }
    return { ...opened, type }
  }

  // Both texts normalize to "ab", which is too short to send. The messages differ because "ab!"
  // has three characters as typed.
  it.each([
    { text: 'ab', says: 'SEARCH_BY' },
    { text: 'ab!', says: 'JAVA_SEARCH_NORESULTS' },
  ])('asks nothing for "$text" and says $says', async ({ text, says }) => {
    const { type, texts } = openSearch()
    await type(text)
    expect(asked).toEqual([])
    expect(texts('.search-no-results')).toEqual([says])
  })

  it('asks once for each pause, and shows only the answer to the last query', async () => {
    const { type, texts } = openSearch()
    // One millisecond short of the pause, so "north" cancels "nor" before it is sent.
    await type('nor', 499)
    await type('north')
    await type('south')
    expect(asked.map(({ query }) => query)).toEqual(['north', 'south'])
    // The outdated request is answered with real events, yet neither items nor a message may
    // appear while "south" is still open.
    asked[0]?.answer(found)
    await flushPromises()
    expect(texts('.search-item, .search-no-results')).toEqual([])
    asked[1]?.answer([])
    await flushPromises()
    expect(texts('.search-item, .search-no-results')).toEqual(['JAVA_SEARCH_NORESULTS'])
  })

  it('says that a search has got no answer, and repeats it at a tap', async () => {
    const { page, type, texts } = openSearch()
    await type('north')
    asked[0]?.fail(new Error('The connection is lost'))
    await flushPromises()
    await page.find('.load-failure button').trigger('click')
    expect(asked.map(({ query }) => query)).toEqual(['north', 'north'])
    asked[1]?.answer(found)
    await flushPromises()
    expect(page.find('.load-failure').exists()).toBe(false)
    expect(texts('.search-item')).not.toEqual([])
  })

  it('forgets a waiting query and an answer under way when the field is emptied', async () => {
    const { type, texts } = openSearch()
    await type('north')
    // After 100 ms "south" is still waiting, while "north" has been sent. Emptying the field has
    // to stop both.
    await type('south', 100)
    await type('', 1000)
    asked[0]?.answer(found)
    await flushPromises()
    expect(asked).toHaveLength(1)
    expect(texts('.search-item, .search-no-results')).toEqual(['SEARCH_BY'])
  })

  it('searches for a tag at once, in place of what was being typed, and reports the event that is opened', async () => {
    const { page, type, router } = openSearch()
    // "nor" is still waiting when the tag is tapped. The 1000 ms that follow would reveal it if it
    // had not been cancelled.
    await type('nor', 100)
    await page.find('.search-tags__buttons button').trigger('click')
    await vi.advanceTimersByTimeAsync(1000)
    expect(asked.map(({ query }) => query)).toEqual(['Орбита'])
    expect(page.find('input').element.value).toBe('Орбита')

    asked[0]?.answer(found)
    await flushPromises()
    const link = page.find('.search-item__link')
    await link.trigger('click')
    await flushPromises()
    expect(router.currentRoute.value.fullPath).toBe(link.attributes('href'))
    page.unmount()
    // The first report, made at the opening of the page, is skipped. Only one more may follow:
    // unmounting reports nothing once an event has been opened.
    expect(reports.slice(1)).toEqual([{ results: true, clicks: true, keyWord: { Орбита: 'POPULAR' } }])
  })

  it('reports its opening and its closing, and asks nothing afterwards', async () => {
    const { page, type } = openSearch()
    await type('north', 100)
    page.unmount()
    await vi.advanceTimersByTimeAsync(1000)
    expect(asked).toEqual([])
    // The text reaches the store only after the pause, so after 100 ms the key is still "null",
    // but the type was already set to MANUAL at the keystroke.
    expect(reports).toEqual([
      { results: false, clicks: false, keyWord: { null: null } },
      { results: false, clicks: false, keyWord: { null: 'MANUAL' } },
    ])
  })
})
