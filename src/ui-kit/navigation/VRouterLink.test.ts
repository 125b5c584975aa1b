/*
 * Checks what a tap on a router link emits and whether it reaches the router. The router resolves
 * addresses for real, but its push and replace are spies, so a test sees the request and no
 * navigation follows. VLinkPrevented is checked against the same router as the link that never
 * navigates.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { logger } from '@/core/logging'
import VLinkPrevented from './VLinkPrevented.vue'
import VRouterLink from './VRouterLink.vue'

/**
 * The catch-all route gives every path a match; a route asked for by name still finds none.
 */
function createSpiedRouter() {
  const component = { template: '<i />' }
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/:page*', component }] })
  return {
    router,
    push: vi.spyOn(router, 'push').mockResolvedValue(undefined),
    replace: vi.spyOn(router, 'replace').mockResolvedValue(undefined),
  }
}

// before-navigate goes with a navigation by the router. A tap with Ctrl or a link with a target
// emits click alone, and a disabled link emits neither.
it.each<{ link: object; tap?: MouseEventInit; events: string[]; goes: 'push' | 'replace' | '' }>([
  { link: {}, events: ['before-navigate', 'click'], goes: 'push' },
  { link: { replace: true }, events: ['before-navigate', 'click'], goes: 'replace' },
  { link: {}, tap: { ctrlKey: true }, events: ['click'], goes: '' },
  { link: { target: '_blank' }, events: ['click'], goes: '' },
  { link: { disabled: true }, events: [], goes: '' },
])('a link with $link, tapped with $tap, emits $events and goes by "$goes"', ({ link, tap, events, goes }) => {
  const { router, push, replace } = createSpiedRouter()
  const anchor = mount(VRouterLink, { props: { to: '/promos', ...link }, global: { plugins: [router] } })
  // The address is drawn in every row, also for the disabled link.
  expect(anchor.attributes('href')).toBe('/promos')
  // The test page must not go anywhere.
  anchor.element.addEventListener('click', (event: Event) => event.preventDefault())
  // The listener above was added after mounting, so it runs after the link's own; if it came
  // first, the link would find the tap already prevented.
  anchor.element.dispatchEvent(new MouseEvent('click', { cancelable: true, ...tap }))
  // The keys stand in the order of first emission, so this also proves that before-navigate
  // precedes click. Other events are filtered out.
  expect(Object.keys(anchor.emitted()).filter((name) => ['before-navigate', 'click'].includes(name))).toEqual(events)
  expect([push.mock.calls.length, replace.mock.calls.length]).toEqual([
    Number(goes === 'push'),
    Number(goes === 'replace'),
  ])
})

it('asks the router to keep the scroll position', async () => {
  const { router, push } = createSpiedRouter()
  const link = mount(VRouterLink, {
    props: { to: '/promos', saveScrollPosition: true },
    global: { plugins: [router] },
  })
  await link.trigger('click')
  // The wish travels as a second argument beside the resolved route, not inside it.
  expect(push).toHaveBeenCalledWith(expect.objectContaining({ path: '/promos' }), { saveScrollPosition: true })
})

it('leaves it to a handler inside the link when that has dealt with the tap', async () => {
  const { router, push } = createSpiedRouter()
  const link = mount(VRouterLink, {
    props: { to: '/promos' },
    slots: { default: '<button @click.prevent>★</button>' },
    global: { plugins: [router] },
  })
  // The button prevents the tap, which then bubbles to the link: it still emits click but does not
  // navigate.
  await link.get('button').trigger('click')
  expect(push).not.toHaveBeenCalled()
  expect(link.emitted('click')).toHaveLength(1)
})

it('draws a link to an unknown page without an address', async () => {
  const warn = vi.spyOn(logger, 'warn').mockImplementation(() => {})
  const { router, push } = createSpiedRouter()
  const link = mount(VRouterLink, { props: { to: { name: 'NEW_PAGE' } }, global: { plugins: [router] } })
  await link.trigger('click')
  // The unknown name costs one warning in all; the tap adds neither a second one nor a call of
  // push.
  expect([link.attributes('href'), push.mock.calls.length, warn.mock.calls.length]).toEqual([undefined, 0, 1])
})

it('only shows where a prevented link leads', () => {
  const { router, push } = createSpiedRouter()
  const link = mount(VLinkPrevented, { props: { to: '/deposits' }, global: { plugins: [router] } })
  const tap = new MouseEvent('click', { cancelable: true })
  link.element.dispatchEvent(tap)
  expect(link.attributes('href')).toBe('/deposits')
  // The tap is prevented and still reported, so the owner can act on it.
  expect([tap.defaultPrevented, push.mock.calls.length, link.emitted('click')?.length]).toEqual([true, 0, 1])
})
