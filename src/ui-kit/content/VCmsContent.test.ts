/*
 * Checks when the component asks for a text and what it shows while waiting, after an answer,
 * after a failure and when its key changes. Each test provides a store before mounting, and the
 * store's requests stay pending until `serverAnswers()` runs, so the states in between can be
 * read. Scroll requests from the event bus gather in one shared list, which is emptied along with
 * the bus and the address before each test.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { computed, shallowReactive, type Ref } from 'vue'
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { provideCmsTexts, type CmsTexts } from './cmsTexts'
import VCmsContent from './VCmsContent.vue'

type Props = InstanceType<typeof VCmsContent>['$props']

/** A store of texts whose server answers when the test says so. */
function standInTexts(served: Record<string, string>) {
  // Reactive, because the computed texts handed out below read from it: setting a key redraws the
  // mounted page.
  const held = shallowReactive(new Map<string, string>())
  const asked: unknown[] = []
  const waiting: (() => void)[] = []
  const answer = (keys: string[], slot: string) =>
    new Promise<void>((resolve, reject) =>
      waiting.push(() => {
        // A key absent from `served` fails the whole request, while one served as an empty string
        // succeeds. The tests rely on this difference between a text that did not load and one
        // that does not exist.
        if (keys.some((key) => !(key in served))) return reject(new Error('offline'))
        held.set(slot, keys.map((key) => served[key]).join('+'))
        resolve()
      }),
    )
  const texts: CmsTexts = {
    // All batches share the single slot `spintax`, whatever their keys, so a former batch stays
    // readable until it is reset or replaced.
    getCmsContent: (isSpintax: Ref<boolean>, key: Ref<string>) =>
      computed(() => held.get(isSpintax.value ? 'spintax' : key.value)),
    hasCmsItem: (key) => held.has(key),
    fetchCmsContentTranslation: (request) => {
      asked.push(request)
      return answer([request.key], request.key)
    },
    fetchCmsContentSpintaxBatchTranslations: (request) => {
      asked.push(request)
      // A failed batch still resolves, unlike a failed single text, whose rejection reaches the
      // caller.
      return answer(request.keys, 'spintax').catch(() => {})
    },
    resetCmsSpintaxData: () => void held.set('spintax', ''),
  }
  provideCmsTexts(() => texts)
  const serverAnswers = async () => {
    // The queue is emptied before the answers run, so a request made in response waits for the
    // next call.
    waiting.splice(0).forEach((go) => go())
    await flushPromises()
  }
  return { held, asked, serverAnswers }
}

const scrolls: unknown[] = []
beforeEach(() => {
  resetEventsBus()
  scrolls.length = 0
  const bus = useEventsBus()
  bus.initialize()
  bus.on(AppBusEvent.SCROLL_TO_ELEMENT_ID, (target) => scrolls.push(target))
  window.history.replaceState(null, '', '#/about')
})

/**
 * A failed request ends up in Vue's error handler; the empty one here keeps expected failures from
 * disturbing the tests that use this helper.
 */
const show = (props: Props, provided: Record<string, unknown> = {}) =>
  mount(VCmsContent, { props, global: { provide: provided, config: { errorHandler: () => {} } } })

it('shows a text when it has come, with its loader until then, and hands its events on', async () => {
  const { asked, serverAnswers } = standInTexts({ ABOUT: `<p @click="$emit('close')">We</p>`, EMPTY: '' })
  const onClose = vi.fn()
  const page = mount(VCmsContent, {
    props: { cmsKey: 'ABOUT', loader: true, silent: true },
    attrs: { onClose, id: 'a' },
  })
  expect(page.findComponent({ name: 'VLoaderDelayed' }).exists()).toBe(true)
  expect(asked).toEqual([{ key: 'ABOUT', silent: true }])

  await serverAnswers()
  expect(page.classes()).toEqual(expect.arrayContaining(['component-wrapper', 'cms__content', 'cms__content--ABOUT']))
  expect([page.text(), page.attributes('id'), page.emitted('loaded')]).toEqual(['We', 'a', [[]]])
  await page.get('p').trigger('click')
  expect(onClose).toHaveBeenCalledOnce()

  await page.setProps({ cmsKey: 'EMPTY' })
  // The old text and its classes go as soon as the key changes. The look is the same after the
  // answer, because an empty text gets no content classes either, yet it still counts as loaded.
  expect([page.classes(), page.text()]).toEqual([['component-wrapper'], ''])
  await serverAnswers()
  expect([page.classes(), page.text()]).toEqual([['component-wrapper'], ''])
  expect(page.emitted('loaded')).toHaveLength(2)
})

it.each([
  { doNotUpdateIfExists: true, requests: 0 },
  { doNotUpdateIfExists: false, requests: 1 },
])(
  'asks $requests times for a text that is there ($doNotUpdateIfExists)',
  async ({ doNotUpdateIfExists, requests }) => {
    const { held, asked, serverAnswers } = standInTexts({ ABOUT: 'new' })
    held.set('ABOUT', 'old')
    // The loader is switched on in the case without a request, to show that a held text takes
    // precedence over it.
    const page = show({ cmsKey: 'ABOUT', doNotUpdateIfExists, loader: requests === 0 })
    expect(page.text()).toBe('old')
    await serverAnswers()
    expect(asked).toHaveLength(requests)
    expect(page.emitted('loaded') ?? []).toHaveLength(requests)
  },
)

// A request is silent if the page asks for it or is a whole page. After a failure the loader
// stays, except on a whole page, where the failure notice replaces it.
it.each([
  { props: {}, silent: false, shown: '' },
  { props: { loader: true }, silent: false, shown: 'VLoaderDelayed' },
  { props: { silent: true }, silent: true, shown: '' },
  // The application would tell of it a second time.
  { props: { loader: true, isWholePage: true }, silent: true, shown: 'LoadFailure' },
])('shows "$shown" in place of a text that did not load, with $props', async ({ props, silent, shown }) => {
  // Fake timers must be in place before mounting, so that the minute advanced below covers the
  // timers the component starts.
  vi.useFakeTimers()
  const { asked, serverAnswers } = standInTexts({})
  const errorHandler = vi.fn()
  const page = mount(VCmsContent, { props: { cmsKey: 'A', ...props }, global: { config: { errorHandler } } })
  await serverAnswers()
  await vi.advanceTimersByTimeAsync(60_000)
  const parts = ['VLoaderDelayed', 'LoadFailure'].filter((name) => page.findComponent({ name }).exists())
  expect(parts.join()).toBe(shown)
  expect(asked).toEqual([{ key: 'A', silent }])
  expect(page.emitted('loaded')).toBeUndefined()
  expect(errorHandler.mock.calls[0]?.[0]).toMatchObject({ message: 'offline' })
})

it('forgets the failure of a text when its page wants another one, also when it comes late', async () => {
  const { serverAnswers } = standInTexts({ B: 'b', C: 'c' })
  const page = show({ cmsKey: 'A', isWholePage: true })
  const isFailureShown = () => page.findComponent({ name: 'LoadFailure' }).exists()
  await serverAnswers()
  expect(isFailureShown()).toBe(true)
  await page.setProps({ cmsKey: 'B' })
  expect(isFailureShown()).toBe(false)
  await serverAnswers()
  expect(page.text()).toBe('b')

  // Both requests are still pending when the key has moved on to C, and A is answered first. Its
  // late rejection must neither bring up the failure notice nor hide `c`; `loaded` has fired for B
  // and C alone.
  await page.setProps({ cmsKey: 'A' })
  await page.setProps({ cmsKey: 'C' })
  await serverAnswers()
  expect([page.text(), isFailureShown(), page.emitted('loaded')]).toEqual(['c', false, [[], []]])
})

it.each([true, false])('says that there is no such text only where it is the whole page: %s', async (isWholePage) => {
  // An empty answer is how the store says that a text does not exist. The notice must wait for
  // that answer, so nothing is shown before it.
  const { serverAnswers } = standInTexts({ UNKNOWN: '', KNOWN: 'a' })
  const page = show({ cmsKey: 'UNKNOWN', isWholePage })
  expect(page.text()).toBe('')
  await serverAnswers()
  expect(page.find('.jumbotron').exists()).toBe(isWholePage)
  await page.setProps({ cmsKey: 'KNOWN' })
  expect(page.text()).toBe('')
  await serverAnswers()
  expect(page.text()).toBe('a')
  // It is known by now.
  await page.setProps({ cmsKey: 'UNKNOWN' })
  await flushPromises()
  expect(page.find('.jumbotron').exists()).toBe(isWholePage)
})

it('has one text built of many, and forgets it at once when they change', async () => {
  const { asked, serverAnswers } = standInTexts({ A: 'a', B: 'b' })
  const page = show({ spintaxCms: true, cmsData: { keys: ['A', 'B'], params: { city: 'Вологда' } } })
  await serverAnswers()
  expect(asked).toEqual([{ keys: ['A', 'B'], cmsParams: { city: 'Вологда' }, silent: false }])
  expect([page.text(), page.classes()]).toEqual(['a+b', expect.arrayContaining(['cms__content--A'])])

  // A new object with equal contents: the comparison must go by value, otherwise each redraw of
  // the owner could send another request.
  await page.setProps({ cmsData: { keys: ['A', 'B'], params: { city: 'Вологда' } } })
  expect([page.text(), asked.length]).toEqual(['a+b', 1])
  // Since batches share one slot, `a+b` would remain on screen under the new keys if the slot were
  // not emptied before the answer.
  await page.setProps({ cmsData: { keys: ['B'] } })
  expect(page.text()).toBe('')
  await serverAnswers()
  expect([page.text(), asked[1]]).toEqual(['b', { keys: ['B'], cmsParams: {}, silent: false }])
})

it.each([
  { insideModal: false, after: '#/about#part2' },
  { insideModal: true, after: '#/about' },
])('moves to the part that the address names (in a dialog: $insideModal)', async ({ insideModal, after }) => {
  // `position` is what the router keeps in the history entry. It has to outlive the rewriting of
  // the address that takes `#part2` away in a dialog.
  window.history.replaceState({ position: 3 }, '', '#/about#part2')
  const { serverAnswers } = standInTexts({ ABOUT: '<VCard title="a"><i id="part2">b</i></VCard>' })
  const page = show({ cmsKey: 'ABOUT' }, { modalContext: { insideModal } })
  // The target does not exist before the text is drawn, so nothing may scroll yet.
  expect(scrolls).toEqual([])
  await serverAnswers()
  await vi.waitFor(() => expect(page.emitted('loaded')).toHaveLength(1))
  expect(page.find('#part2').exists()).toBe(true)
  expect(scrolls).toEqual([{ id: 'part2', inModal: insideModal }])
  expect([window.location.hash, window.history.state]).toEqual([after, expect.objectContaining({ position: 3 })])
})

it('moves no page that came after its own', async () => {
  window.history.replaceState(null, '', '#/about#part2')
  const { serverAnswers } = standInTexts({ ABOUT: 'a' })
  // The component is gone before its answer comes; the late text must not scroll whatever page is
  // open by then.
  show({ cmsKey: 'ABOUT' }).unmount()
  await serverAnswers()
  expect(scrolls).toEqual([])
})
