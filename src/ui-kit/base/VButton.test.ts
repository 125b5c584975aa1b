/*
 * Checks a mounted button: its taps, its way to a route, the order of its parts and its focus.
 * `press` sends one click and tells both how often the listener ran and whether the default action
 * was left alone. `order` turns the drawn children into a list of their first classes.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { VIconProps } from '../icons'
import VButton from './VButton.vue'
import type { VButtonProps } from './VButtonProps'

const press = (props: VButtonProps) => {
  // Listeners do not hear a tap of the very millisecond in which they were added.
  vi.useFakeTimers({ toFake: ['Date'] })
  const onClick = vi.fn<(event: MouseEvent) => void>()
  const button = mount(VButton, { props: { ...props, onClick }, attachTo: document.body })
  vi.advanceTimersByTime(1)
  // It must be cancelable: otherwise `preventDefault` would do nothing and `followed` would be
  // true in every case.
  const event = new MouseEvent('click', { bubbles: true, cancelable: true })
  button.element.dispatchEvent(event)
  return { taps: onClick.mock.calls.length, followed: !event.defaultPrevented, button }
}

// A link has no disabled state of its own in the browser, so its listener still hears the tap
// while the default action is prevented. A loading `div` stops neither.
it.each<{ given: VButtonProps; taps: number; followed: boolean }>([
  { given: {}, taps: 1, followed: true },
  { given: { isLoading: true, tag: 'div' }, taps: 1, followed: true },
  { given: { tag: 'a', href: '#/bonuses' }, taps: 1, followed: true },
  { given: { tag: 'a', href: '#/bonuses', disabled: true }, taps: 1, followed: false },
  { given: { tag: 'a', href: '#/bonuses', isLoading: true }, taps: 1, followed: false },
])('$given gives $taps taps, and the browser acts: $followed', ({ given, taps, followed }) => {
  expect(press(given)).toMatchObject({ taps, followed })
})

it('takes no taps while it loads or is disabled', () => {
  // A boolean attribute that is present reads as an empty string.
  expect(press({ isLoading: true }).button.attributes()).toMatchObject({ disabled: '', 'aria-busy': 'true' })
  expect(press({ disabled: true }).taps).toBe(0)
})

it('leads a router link to its page, but not while it is disabled', async () => {
  const page = { template: '<i />' }
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/', component: page },
      { path: '/bonuses', component: page },
    ],
  })
  // The router settles on a known page before the button is drawn, so a later change of path can
  // only come from a tap.
  await router.push('/')
  const button = mount(VButton, {
    props: { tag: 'router-link', to: '/bonuses', label: 'Бонусы', disabled: true },
    global: { plugins: [router] },
  })
  await button.trigger('click')
  expect(router.currentRoute.value.path).toBe('/')

  await button.setProps({ disabled: false })
  expect(button.attributes('href')).toBe('/bonuses')
  await button.trigger('click')
  // The router changes the route asynchronously, so the path is polled until it fits.
  await vi.waitFor(() => expect(router.currentRoute.value.path).toBe('/bonuses'))
})

const order = (props: VButtonProps) =>
  [...mount(VButton, { props }).element.children].map((part) => part.getAttribute('class')?.split(' ')[0])

// The chevron counts as an icon too, and comes last. A spinner takes the place of an icon on the
// right, but without an icon `iconRight` has no effect and the spinner stands first.
it.each<{ given: VButtonProps; parts: string[] }>([
  { given: { iconName: 'add', label: 'a', chevron: true }, parts: ['icon', 'button__label', 'icon'] },
  { given: { iconName: 'add', iconRight: true, label: 'a' }, parts: ['button__label', 'icon'] },
  { given: { iconName: 'add', iconRight: true, label: 'a', isLoading: true }, parts: ['button__label', 'spinner'] },
  { given: { iconRight: true, label: 'a', isLoading: true }, parts: ['spinner', 'button__label'] },
  { given: { icon: { name: 'bell' } }, parts: ['icon'] },
])('$given draws $parts', ({ given, parts }) => {
  expect(order(given)).toEqual(parts)
})

it('draws as without it when a text gives a word for the icon record', () => {
  // The cast lets a plain word past the type, as untyped data could.
  const draw = (icon?: unknown) => mount(VButton, { props: { iconName: 'add', icon: icon as VIconProps } }).html()
  expect(draw('bell')).toBe(draw())
})

it('takes the focus when asked to', () => {
  // Only an element within the document can take the focus, hence `attachTo`.
  const button = mount(VButton, { props: { isAutofocus: true, label: 'Далее' }, attachTo: document.body })
  expect(document.activeElement).toBe(button.element)
})
