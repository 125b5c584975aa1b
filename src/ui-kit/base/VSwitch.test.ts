import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, nextTick, shallowRef } from 'vue'
import VSwitch from './VSwitch.vue'

/** A switch in a row that hears taps, as in the lists. `owner` is what the page does with a tap or a change. */
function mountSwitch(props: object = {}, owner: { click?: () => void; change?: (isOn: boolean) => void } = {}) {
  const isOn = shallowRef(false)
  const heard: string[] = []
  const row = mount(
    () =>
      h('div', { onClick: () => heard.push('row') }, [
        h(VSwitch, {
          label: 'MAX',
          checked: isOn.value,
          ...props,
          onClick: () => (heard.push('click'), owner.click?.()),
          onInput: (next: boolean) => heard.push(`input ${next}`),
          onChange: (next: boolean) => (heard.push(`change ${next}`), owner.change?.(next)),
        }),
      ]),
    // Only an input of the page tells of its changes.
    { attachTo: document.body },
  )
  const input = row.get('input').element
  const wait = () => new Promise((resolve) => setTimeout(resolve, 2))
  const tap = async (part: string) => {
    // Vue drops an event that bubbles to an element drawn in the same millisecond.
    await wait()
    row.get<HTMLElement>(part).element.click()
    // The browser and the owner have both had their say.
    await wait()
  }
  return { isOn, heard, input, tap }
}

// A finger meets the label, which hands the tap on to its input; the space key clicks the input itself.
const parts = ['.switch__title', '.switch__thumb', 'input']

it.each(parts)('reports one tap on %s once, also to the row around it', async (part) => {
  const { isOn, heard, input, tap } = mountSwitch({}, { change: (next) => (isOn.value = next) })
  await tap(part)
  expect(heard).toEqual(['click', 'row', 'input true', 'change true'])
  expect(input.checked).toBe(true)
})

it.each(parts)('leaves it to the owner of a readonly switch whether a tap on %s moves it', async (part) => {
  const owner = { click: vi.fn() }
  const { isOn, heard, input, tap } = mountSwitch({ readonly: true }, owner)
  await tap(part)
  expect(heard).toEqual(['click', 'row'])
  expect(input.checked).toBe(false)
  owner.click.mockImplementation(() => (isOn.value = !isOn.value))
  for (const expected of [true, false]) {
    await tap(part)
    expect(input.checked).toBe(expected)
  }
})

it('reports taps on a disabled switch, so that its owner can say why it does not move', async () => {
  const { heard, input, tap } = mountSwitch({ disabled: true })
  await tap('.switch__title')
  expect(heard).toEqual(['click', 'row'])
  expect(input.checked).toBe(false)
})

it('goes back when its owner leaves it off, at once or after the server has refused', async () => {
  const { isOn, heard, input, tap } = mountSwitch({}, { change: (next) => (isOn.value = next && !isFull) })
  let isFull = true
  await tap('.switch__title')
  expect(input.checked).toBe(false)

  isFull = false
  await tap('.switch__title')
  expect(input.checked).toBe(true)
  isOn.value = false
  await nextTick()
  expect(input.checked).toBe(false)

  await tap('.switch__title')
  expect(input.checked).toBe(true)
  expect(heard.filter((event) => event.startsWith('change'))).toEqual(['change true', 'change true', 'change true'])
})
