/*
 * Taps links and records the outcome: a route pushed, a scroll request on the event bus, or the
 * browser left to follow the address. `tap` builds a router and replaces its `push` with a
 * recorder, so those tests never leave the page. The last test uses a router that does navigate,
 * and follows a named part of the page through the address, a reload and the step to another page.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { createRouter, createWebHashHistory } from 'vue-router'
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { appEnvironment } from '@/core/env'
import { getPageAnchor } from './pageAnchor'
import VDynamicContentLink from './VDynamicContentLink.vue'

const page = { render: () => null }

beforeEach(() => {
  resetEventsBus()
  window.history.replaceState(null, '', '#/about')
  appEnvironment.ENV_ORIGIN = 'https://w.test'
})

async function tap(props: InstanceType<typeof VDynamicContentLink>['$props'], insideModal = false) {
  const router = createRouter({
    history: createWebHashHistory(),
    routes: ['/', '/about', '/rules', '/cms/:cmsKey'].map((path) => ({ path, component: page })),
  })
  // This has to come before `push` is replaced, as afterwards the router would not move to the
  // page.
  await router.push('/about')
  // Pushes and scroll requests share one list, so their order can be checked too.
  const done: unknown[] = []
  vi.spyOn(router, 'push').mockImplementation(async (to) => void done.push(to))
  const bus = useEventsBus()
  bus.initialize()
  bus.on(AppBusEvent.SCROLL_TO_ELEMENT_ID, (target) => done.push(target))

  const link = mount(VDynamicContentLink, {
    props,
    global: { plugins: [router], provide: { modalContext: { insideModal } } },
  })
  let isLeftToBrowser = false
  // Added after mounting, this listener runs after the component's own and sees whether that one
  // prevented the default. It then prevents it itself, so the test page stays where it is.
  link.element.addEventListener('click', (event: Event) => {
    isLeftToBrowser = !event.defaultPrevented
    event.preventDefault()
  })
  await link.trigger('click')
  return { done, isLeftToBrowser, link }
}

it.each([
  { props: { href: '/rules' }, done: [{ path: '/rules', hash: '' }] },
  { props: { href: 'https://w.test/rules', target: '_self' }, done: [{ path: '/rules', hash: '' }] },
  { props: { href: 'https://w.test/rules', target: '_blank' }, done: 'left' },
  { props: { href: 'https://w.test/rules?x=1', target: '_self' }, done: 'left' },
  { props: { href: '/cms/OFFER' }, done: 'left' },
  { props: { href: '/unknown' }, done: 'left' },
  { props: { href: 'https://w.test.evil.example/rules' }, done: 'left' },
  { props: { href: '#/rules' }, done: 'left' },
  { props: { href: 'https://w.test/#/rules' }, done: 'left' },
  { props: { href: '' }, done: 'left' },
  { props: { href: 'tel:112' }, done: 'left' },
  { props: { href: '#' }, done: [] },
  { props: { href: '#part2' }, done: [{ id: 'part2', inModal: false, fromCmsContent: false }], anchor: 'part2' },
  {
    props: { href: '#part2', isCmsContent: true },
    insideModal: true,
    done: [{ id: 'part2', inModal: true, fromCmsContent: true }],
  },
  { props: { href: '#part2', target: '_blank' }, done: 'left' },
  { props: { href: '/rules', useEmitter: true }, done: [] },
])('a tap on $props (in a dialog: $insideModal) does $done', async ({ props, insideModal, done, anchor = '' }) => {
  const tapped = await tap(props, insideModal)
  expect(tapped.isLeftToBrowser).toBe(done === 'left')
  expect(tapped.done).toEqual(done === 'left' ? [] : done)
  expect(getPageAnchor()).toBe(anchor)
  expect(tapped.link.emitted('click-link')).toEqual('useEmitter' in props ? [[{ href: '/rules' }]] : undefined)
})

it('leads to a part of another page, also when that page has nothing to load any more', async () => {
  // The target is in the document already, so the scroll request cannot depend on any text being
  // loaded.
  document.body.innerHTML = '<i id="part2"></i>'
  const { done } = await tap({ href: '/rules#part2' })
  expect(done[0]).toEqual({ path: '/rules', hash: '#part2' })
  await vi.waitFor(() => expect(done[1]).toMatchObject({ id: 'part2', inModal: false }))
})

// Addresses within the application keep the given `rel`. The others get both words appended, so
// `author` becomes `author noopener noreferrer`. `//x.test` begins with a slash but names another
// host.
it.each([
  ['/rules', 'author', 'author'],
  ['https://w.test/rules', undefined, undefined],
  ['//x.test', undefined, 'noopener noreferrer'],
  ['https://w.test.evil.example', 'author', 'author noopener noreferrer'],
  ['#part2', undefined, 'noopener noreferrer'],
  ['', undefined, 'noopener noreferrer'],
])('the link %s with rel %s gets rel %s', (href, rel, drawn) => {
  expect(mount(VDynamicContentLink, { props: { href, rel } }).attributes('rel')).toBe(drawn)
})

it('keeps the page in the address when a part of it is named, through a reload and a step back', async () => {
  const history = createWebHashHistory()
  const routes = [{ path: '/:any*', component: page }]
  const router = createRouter({ history, routes })
  await router.push('/about?x=1')
  // The router's place in the history, which must be unchanged after the address has been
  // rewritten for the anchor.
  const { position } = window.history.state as { position: number }
  await tapIn(router, '#часть 2')
  expect(getPageAnchor()).toBe('часть 2')
  expect(window.history.state).toMatchObject({ position })

  // What a reload finds.
  const reloaded = createRouter({ history: createWebHashHistory(), routes })
  // A fresh history reads its location from the current address, where the anchor forms a second
  // hash behind the path and query.
  await reloaded.push(createWebHashHistory().location)
  expect(reloaded.currentRoute.value).toMatchObject({ path: '/about', query: { x: '1' }, hash: '#часть 2' })

  // What the router leaves behind when the customer goes on.
  const replaced = vi.spyOn(window.history, 'replaceState')
  await router.push('/rules')
  // On leaving, the router rewrites the entry of the old page first. The anchor must still be in
  // that address, percent-encoded, or a step back would lose it.
  expect(String(replaced.mock.calls[0]?.[2])).toMatch(/#\/about\?x=1#%D1%87/)
})

/**
 * Unlike `tap`, this leaves the given router's `push` in place, so the address and history really
 * change.
 */
async function tapIn(router: ReturnType<typeof createRouter>, href: string) {
  await mount(VDynamicContentLink, { props: { href }, global: { plugins: [router] } }).trigger('click')
}
