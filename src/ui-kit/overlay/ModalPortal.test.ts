/*
 * Checks where the portal puts its content and how long it locks the page's scrolling. The tests
 * switch the content through one shared ref and count the lock and unlock events on the bus, so a
 * lock that is taken twice or not given back shows up as a wrong number. The cases cover
 * transitions, kept-alive pages and other targets.
 */
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { defineComponent, h, KeepAlive, nextTick, shallowRef } from 'vue'
import ModalPortal from './ModalPortal.vue'

/** Locks that hold the page, as the layout counts them. */
let locks = 0
const isOpen = shallowRef(false)
/**
 * Finds only direct children of the body, so content left inside the page's main element would not
 * count.
 */
const content = () => document.querySelector('body > .sheet')

// The bus is reset before the counters subscribe; otherwise listeners of the previous test would
// count too.
beforeEach(() => {
  locks = 0
  isOpen.value = true
  resetEventsBus()
  const bus = useEventsBus()
  bus.initialize()
  bus.on(AppBusEvent.LAYOUT_CONTENT_SCROLL_DISABLE, ({ reason }) => reason === 'modal' && (locks += 1))
  bus.on(AppBusEvent.LAYOUT_CONTENT_SCROLL_ENABLE, ({ reason }) => reason === 'modal' && (locks -= 1))
})

const Page = defineComponent({
  props: { selector: { type: String, default: 'body' }, transition: { type: String, default: '' } },
  setup: (props) => () =>
    h('main', h(ModalPortal, props, { default: () => (isOpen.value ? h('div', { class: 'sheet' }) : null) })),
})
/**
 * Test utils replace transitions by stubs unless told otherwise, and then there would be no leave
 * phase to observe.
 */
const options = { attachTo: document.body, global: { stubs: { transition: false } } }

it.each(['', 'modal-slide-up'])('locks the page as long as there is content, with transition %s', async (name) => {
  isOpen.value = false
  const page = mount(Page, { props: { transition: name }, ...options })
  expect([content(), locks]).toEqual([null, 0])
  isOpen.value = true
  await nextTick()
  expect([content() !== null, locks]).toEqual([true, 1])
  // Unmounting takes content and lock away at once, even with a transition.
  page.unmount()
  expect([content(), locks]).toEqual([null, 0])
})

it('keeps the content and the lock until the leave has ended, also when it came back in between', async () => {
  mount(Page, { props: { transition: 'modal-slide-up' }, ...options })
  // The first round brings the content back during its leave, the second lets it go. The count
  // must be 1 in both, neither 2 after the return nor 0 before the end.
  for (const isBack of [true, false]) {
    isOpen.value = false
    await nextTick()
    expect([content()?.className.includes('modal-slide-up-leave-active'), locks]).toEqual([true, 1])
    isOpen.value = isBack
    await nextTick()
  }
  await vi.waitFor(() => expect([content(), locks]).toEqual([null, 0]))
})

it.each(['', 'modal-slide-up'])(
  'takes the content away with a page that is kept alive, and back with it, with transition %s',
  async (transition) => {
    const isShown = shallowRef(true)
    mount(() => h(KeepAlive, () => (isShown.value ? h(Page, { transition }) : h('p'))), options)
    expect([content() !== null, locks]).toEqual([true, 1])
    isShown.value = false
    // The page is only deactivated here, not unmounted, and must give up its lock all the same.
    await vi.waitFor(() => expect([content(), locks]).toEqual([null, 0]))
    isShown.value = true
    await vi.waitFor(() => expect([content() !== null, locks]).toEqual([true, 1]))
  },
)

it('locks nothing when it draws into another place, which may come with it', async () => {
  // The portal comes before its target in the same drawing, so the target does not exist yet when
  // the portal is set up.
  const page = mount(() => [h(Page, { selector: '#window' }), h('section', { id: 'window' })], options)
  await nextTick()
  expect([document.querySelector('#window > .sheet') !== null, locks]).toEqual([true, 0])
  page.unmount()
  expect(locks).toBe(0)
})

it('survives a place that does not exist', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  mount(Page, { props: { selector: '#desktop-modal' }, ...options })
  await nextTick()
  // Closing has to work as well after the content found no place; an error thrown here would fail
  // the test.
  isOpen.value = false
  await nextTick()
  expect(warn).toHaveBeenCalledWith(expect.stringContaining('#desktop-modal'))
})
