/*
 * Plays both sides of the menu's movement: ask changes the wish through isHidden, arrive ends the
 * animation of the panel, and look reads the state from the layer's class, or "hidden" when there
 * is no layer.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import SidebarMenuContainer from './SidebarMenuContainer.vue'

const states = ['entering', 'visible', 'leaving'] as const

function open(isHidden: boolean) {
  // Time stands still, so a movement ends only when a test sends animationend or runs the timers.
  vi.useFakeTimers()
  const menu = mount(SidebarMenuContainer, {
    props: { isHidden },
    slots: { default: '<button>Live</button>' },
    global: { mocks: { $locale: 'ru' } },
  })
  const layer = () => menu.find('.sidebar')
  return {
    menu,
    look: () => (layer().exists() ? states.find((state) => layer().classes(`sidebar--${state}`)) : 'hidden'),
    ask: (isHidden: boolean) => menu.setProps({ isHidden }),
    arrive: () => menu.get('.sidebar__panel').trigger('animationend'),
  }
}

it('does at the end of a movement what has been asked for meanwhile', async () => {
  const { look, ask, arrive } = open(true)
  await ask(false)
  expect(look()).toBe('entering')
  await ask(true)
  expect(look()).toBe('entering')
  await arrive()
  expect(look()).toBe('leaving')

  await ask(false)
  expect(look()).toBe('leaving')
  await arrive()
  expect(look()).toBe('entering')
  await arrive()
  expect(look()).toBe('visible')

  // The last wish counts.
  await ask(true)
  // The menu is already leaving, so these two wishes only change what is read at the end: hidden,
  // hence no new entrance.
  await ask(false)
  await ask(true)
  await arrive()
  expect(look()).toBe('hidden')
})

it('gets there without a word of the browser, and does not take an animation inside for its own', async () => {
  const { menu, look, ask } = open(true)
  await ask(false)
  // This event bubbles from the button up to the panel.
  await menu.get('button').trigger('animationend')
  expect(look()).toBe('entering')
  vi.runAllTimers()
  await menu.vm.$nextTick()
  expect(look()).toBe('visible')
})

it('asks to be closed by a tap beside the panel, once it stands', async () => {
  const { menu, ask, arrive } = open(true)
  const taps = async () => {
    await menu.get('.sidebar').trigger('click')
    await menu.get('button').trigger('click')
    return menu.emitted('close-menu')?.length ?? 0
  }
  await ask(false)
  // While the menu enters, neither tap counts; once it is visible, the tap on the layer does and
  // the one on the button does not.
  expect(await taps()).toBe(0)
  await arrive()
  expect(await taps()).toBe(1)
})
