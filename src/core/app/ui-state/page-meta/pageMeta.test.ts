/*
 * Checks how route templates, texts written by the server's content system and parameters given by
 * mounted components become the title, tags and scripts of a page, and how a component's wishes
 * reach the real document. Most cases load stubbed server answers into the stores, mount small
 * components that register parameters, then read the computed results. The last group skips the
 * stores and inspects `document.head` and the root element directly. Pages under `KeepAlive` get
 * cases of their own, since they are deactivated instead of unmounted and must still withdraw what
 * they gave.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { resetEventsBus } from '@/core/bus'
import { useI18nStore } from '@/core/app/i18n'
import { logger } from '@/core/logging'
import { useRouterStore } from '@/core/app/stores/router'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { defineComponent, h, KeepAlive, nextTick, reactive, shallowRef } from 'vue'
import {
  DefaultPageSeoController,
  joinMetaLists,
  usePageHead,
  useSeoMeta,
  useSeoMetaParameters,
  useSeoMetaStorageStore,
  type MetaParameters,
} from '.'
import { renderMetaTemplate } from './renderMetaTemplate'

/**
 * Replaced before each test, so operations that one test overrides and calls it records do not
 * reach the next.
 */
let server: ReturnType<typeof createServer>

function createServer() {
  return stubOperations({
    getRoutingConfigs: (): object => ({ routing: '[]' }),
    getSiteConfigSettings: () => ({ settings: { isMetaBetCmsSpintaxEnabled: true } }),
    // Null metadata fails `isSpintaxMetaData`, so the store holds null and the route's templates
    // decide.
    getSpintaxMetaData: async (): Promise<object> => ({ metadata: null }),
    getTranslations: () => ({ translations: [{ key: 'DUV2_SEO_DEFAULT_TITLE', value: 'Zarn' }] }),
  })
}

beforeEach(() => {
  resetEventsBus()
  server = createServer()
})
afterEach(resetEventsBus)

/** The head of the page "league", for which the server has these templates and, it may be, written texts. */
async function openPage(metaInfo: object, metadata?: object) {
  server.operations.getRoutingConfigs = () => ({ routing: JSON.stringify([{ name: 'league', metaInfo }]) })
  server.operations.getSpintaxMetaData = async () => ({ metadata })
  // The settings must be loaded before the written texts are asked for: while the Spintax switch
  // is off, `updateSpintaxMetaData` stores null and sends no request. The overrides above come
  // first because these calls read them.
  await useRouterStore().updateAppRouteConfigs()
  await useSiteConfigStore().updateSiteConfigSettings()
  await useI18nStore().loadPrimaryKeys()
  await useSeoMetaStorageStore().updateSpintaxMetaData({ name: 'league', params: {} })
  return useSeoMeta({ router: { currentRoute: shallowRef({ name: 'league' }) as never } })
}

/** A component on the screen that gives parameters. */
function show(parameters: MetaParameters) {
  // The comma expression registers the parameters during set-up, where a current instance exists,
  // and then returns the render function. They count until the returned wrapper is unmounted.
  return mount({ setup: () => (useSeoMetaParameters(parameters), () => h('i')) })
}

// A template without tags comes back even without data, while one with tags becomes wholly empty
// when data is missing or has no keys. The `$&` row shows that values are inserted literally, not
// read as a replacement pattern. `data.toString` gives nothing because only own properties are
// followed, and `data` itself is neither text nor number. `<%%` and `<%>` do not match the tag
// pattern, so they stay.
it.each([
  { template: 'Bets', data: undefined, text: 'Bets' },
  { template: 'On <%= data.sport %>!', data: undefined, text: '' },
  { template: 'On <%= data.sport %>!', data: {}, text: '' },
  { template: '<%=data.sport%>, <%- data.sport %>', data: { sport: '<b>$&' }, text: '<b>$&, &lt;b&gt;$&amp;' },
  { template: '[<%= data.toString %><%= other.sport %><%= data.a.b %><%= data %>]', data: { sport: 'x' }, text: '[]' },
  { template: '[<% alert(data.sport) %><%= alert(data.sport) %>]', data: { sport: 'x' }, text: '[]' },
  { template: '100 <%% or <%>', data: { sport: 'x' }, text: '100 <%% or <%>' },
])('renders "$template" as "$text"', ({ template, data, text }) => {
  expect(renderMetaTemplate(template, data)).toBe(text)
})

describe('the head of a page', () => {
  const template = 'Bets on <%= data.sport %>'

  // Of a title list only the first entry is read. A written title wins and is not rendered, so
  // `<%= A` stays as it is. An empty one falls back to the route's template, and the number 5
  // makes the whole metadata invalid, with the same result.
  it.each([
    { metaInfo: {}, title: 'Zarn' },
    { metaInfo: { title: template }, title: 'Zarn' },
    { metaInfo: { title: [{ content: template }, 'no'] }, parameters: { sport: 'tennis' }, title: 'Bets on tennis' },
    { metaInfo: { title: template }, parameters: { sport: 'tennis' }, written: [{ content: '<%= A' }], title: '<%= A' },
    { metaInfo: { title: template }, parameters: { sport: 'golf' }, written: [{ content: '' }], title: 'Bets on golf' },
    { metaInfo: { title: template }, parameters: { sport: 'golf' }, written: [{ content: 5 }], title: 'Bets on golf' },
  ])('has the title "$title"', async ({ metaInfo, parameters, written, title }) => {
    if (parameters) show(parameters)
    const { metaTitle } = await openPage(metaInfo, { title: written })
    expect(metaTitle.value).toBe(title)
  })

  it('has one tag for each name, those written for the page first', async () => {
    const warn = vi.spyOn(logger, 'warn').mockReturnValue()
    const meta = [
      { name: 'description', vmid: 'd', content: 'C' },
      { name: 'keywords', vmid: 'k', content: template },
      { name: 'robots' },
      { vmid: 'nameless', content: 'x' },
      { name: 'numeric', content: 5 },
    ]
    const parameters = reactive({ sport: 'tennis' })
    show(parameters)
    // The written `description` keeps out the route's entry along with its `vmid` of `d`. The
    // empty `keywords` is skipped, so the route's template supplies that tag and its `vmid`.
    const { metaTags } = await openPage({ meta }, { meta: [{ description: 'A', author: 'B', keywords: '' }] })
    const tags = (keywords: string) => [
      { name: 'description', vmid: 'description', content: 'A' },
      { name: 'author', vmid: 'author', content: 'B' },
      { name: 'keywords', vmid: 'k', content: keywords },
      { name: 'robots', vmid: 'robots', content: '' },
    ]
    expect(metaTags.value).toEqual(tags('Bets on tennis'))
    parameters.sport = 'golf'
    expect(metaTags.value).toEqual(tags('Bets on golf'))
    // `robots` passes because content is optional; only the last two entries are refused. Each is
    // reported once although the tags were computed twice, since the route is not read again when
    // a parameter changes.
    expect(warn.mock.calls).toEqual(meta.slice(3).map((entry) => ['Unexpected meta property value', entry]))
  })

  it('holds scripts of data, and none that would run', async () => {
    const warn = vi.spyOn(logger, 'warn').mockReturnValue()
    const type = 'application/ld+json'
    const events = [{ name: 'one' }, { name: 'two' }, { name: 'three' }]
    show({ events, sport: 'tennis' })
    // `events` is a list and gives three scripts; `sport` is a string and `unknown` is missing, so
    // both give none. Scripts without a template come first, which puts "tennis" ahead of the
    // names.
    const script = [
      { type, vmid: 'a', template: 'events', content: '"<%= data.name %>"' },
      { type, vmid: 'b', template: 'sport', content: 'x' },
      { type, vmid: 'c', template: 'unknown', content: 'x' },
      { type, vmid: 'd', content: '"<%= data.sport %>"' },
      ...['', 'module', 'text/javascript', 'importmap', ' Text/JavaScript'].map((type) => ({
        type,
        vmid: 'e',
        content: 'alert()',
      })),
      { type, content: 'without an id' },
    ]
    const { metaScripts } = await openPage({ script })
    expect(metaScripts.value).toEqual(
      ['"tennis"', '"one"', '"two"', '"three"'].map((innerHTML) => ({ type, innerHTML })),
    )
    // The runnable types are dropped without a warning, after trimming and lowercasing; only the
    // entry lacking a `vmid` is reported.
    expect(warn.mock.calls).toEqual([['Unexpected meta script property value', script.at(-1)]])
  })
})

describe('parameters', () => {
  it('of a component that was created later win, or join the earlier ones', () => {
    const first = show({ sport: 'tennis', region: 'Spain', events: [{ id: '1' }] })
    show({ sport: { value: 'golf' }, region: undefined, events: { value: [{ id: '2' }], merge: joinMetaLists } })
    show({ league: null, events: { value: [{ id: '3' }], merge: joinMetaLists } })
    const store = useSeoMetaStorageStore()
    // An undefined `region` does not hide the earlier "Spain", and the null `league` leaves no
    // key.
    expect(store.metaParameters).toEqual({
      sport: 'golf',
      region: 'Spain',
      events: [{ id: '1' }, { id: '2' }, { id: '3' }],
    })
    // The result is computed anew from the remaining owners, so `region` and event 1 go with the
    // component that gave them.
    first.unmount()
    expect(store.metaParameters).toEqual({ sport: 'golf', events: [{ id: '2' }, { id: '3' }] })
  })

  it('leave with a page that is put aside, and return with it', async () => {
    const Page = defineComponent(() => (useSeoMetaParameters({ sport: 'golf' }), () => h('p')))
    const isOpen = shallowRef(true)
    mount(() => h(KeepAlive, () => (isOpen.value ? h(Page) : h('i'))))
    const store = useSeoMetaStorageStore()
    const seen: object[] = []
    for (const open of [true, false, true, false]) {
      isOpen.value = open
      await nextTick()
      seen.push(store.metaParameters)
    }
    expect(seen).toEqual([{ sport: 'golf' }, {}, { sport: 'golf' }, {}])
    // Outside set-up there is no current instance whose `uid` could own the parameters.
    expect(() => useSeoMetaParameters({})).toThrow('Component not initialized')
  })
})

it('asks for the texts of each page that has a name', async () => {
  const store = useSeoMetaStorageStore()
  const open = (name: string | undefined, params = {}) => store.updateSpintaxMetaData({ name, params })
  await open('league')
  expect(server.calls).toEqual([])

  // This request is `server.calls[0]`, which is why the one for the texts is expected at index 1
  // below.
  await useSiteConfigStore().updateSiteConfigSettings()
  const metadata = { title: [{ content: 'A' }] }
  server.operations.getSpintaxMetaData = async () => ({ metadata })
  const to = { name: 'league', params: { sportFamily: 'golf', id: ['1', '2'] } } as never
  const controller = new DefaultPageSeoController()
  controller.loadSeoMetaDataFor(await controller.getSeoConfig({} as never, {} as never, to))
  // The load is not awaited above, so the store is polled until the answer arrives.
  await vi.waitFor(() => expect(store.spintaxMetaData).toEqual(metadata))
  // Keys get a colon and lower case, and a repeated parameter is joined: `['1', '2']` becomes
  // `1&2`.
  const routeParams = [
    { key: ':sportfamily', value: 'golf' },
    { key: ':id', value: '1&2' },
  ]
  expect(server.calls[1]).toEqual({
    name: 'getSpintaxMetaData',
    options: { routeName: 'league', routeParams },
    silent: true,
  })

  server.operations.getSpintaxMetaData = () => Promise.reject(new Error('offline'))
  await expect(open('home')).rejects.toThrow('offline')
  // The store is assigned only after the request succeeds, so a rejection leaves the league's
  // texts in place.
  expect(store.spintaxMetaData).toEqual(metadata)
  await open(undefined)
  expect(store.spintaxMetaData).toBeNull()
  // Settings, league and home make three; a page without a name clears the store without a
  // request.
  expect(server.calls).toHaveLength(3)
})

describe('the document’s head', () => {
  const readHead = () => ({
    classes: [...document.documentElement.classList],
    tags: [...document.head.querySelectorAll('meta')].map(({ name, content }) => `${name}: ${content}`),
    scripts: [...document.head.querySelectorAll('script')].map(({ type, textContent }) => `${type}: ${textContent}`),
  })
  // `disable-scroll` stands for a class set by other code, which must survive every change here.
  const empty = { classes: ['disable-scroll'], tags: [], scripts: [] }

  beforeEach(() => {
    document.documentElement.className = 'disable-scroll'
    document.head.replaceChildren()
  })
  afterEach(() => {
    document.documentElement.className = ''
    document.head.replaceChildren()
  })

  it('follows a component, and keeps what others have written', async () => {
    document.head.innerHTML = '<meta name="description" content="of the shell page">'
    const theme = shallowRef('dark')
    // The script's text is set through `textContent`, so `</script>` inside it does not end the
    // element.
    const scripts = shallowRef([{ type: 'application/ld+json', innerHTML: '"</script>"' }])
    const component = mount({
      setup() {
        usePageHead({
          classes: () => ['phone', theme.value],
          tags: () => [
            { name: 'description', content: theme.value },
            ...(theme.value === 'dark' ? [{ name: 'color', content: 'black' }] : []),
          ],
          scripts: () => scripts.value,
        })
        return () => h('i')
      },
    })
    // No tick is needed, as the watchers run at once during set-up. The shell's own description
    // was removed when the component first wrote that name.
    expect(readHead()).toEqual({
      classes: ['disable-scroll', 'phone', 'dark'],
      tags: ['description: dark', 'color: black'],
      scripts: ['application/ld+json: "</script>"'],
    })
    theme.value = 'light'
    scripts.value = []
    await nextTick()
    expect(readHead()).toEqual({
      classes: ['disable-scroll', 'phone', 'light'],
      tags: ['description: light'],
      scripts: [],
    })
    component.unmount()
    // Disposal writes empty lists synchronously. The shell's description does not come back.
    expect(readHead()).toEqual(empty)
  })

  it('forgets a kept-alive page while another one is shown, also when both write the same tag', async () => {
    const page = (code: string) =>
      defineComponent({ setup: () => (usePageHead({ tags: () => [{ name: 'code', content: code }] }), () => h('i')) })
    const pages = [page('404'), page('503')]
    const shown = shallowRef(0)
    // Index 2 lies beyond the list, so a plain `i` is shown and both pages are deactivated.
    mount(() => h(KeepAlive, () => h(pages[shown.value] ?? 'i')))
    expect(readHead().tags).toEqual(['code: 404'])
    shown.value = 1
    await nextTick()
    // Each page's writer tracks its own element and leaves those made by other components alone,
    // so the old page's withdrawal cannot take the new page's tag with it.
    expect(readHead().tags).toEqual(['code: 503'])
    shown.value = 0
    await nextTick()
    expect(readHead().tags).toEqual(['code: 404'])
    shown.value = 2
    await nextTick()
    expect(readHead()).toEqual(empty)
  })
})
