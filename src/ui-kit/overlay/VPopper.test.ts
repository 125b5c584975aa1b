/*
 * Mounts the popper in the real document and drives it with clicks, key presses and its exposed
 * `show`, then reads the outcome from the content's inline style, its parent element and the
 * emitted events. The helpers look the content up afresh at each call, because it moves between
 * the popper and the body. One test makes the import of the positioning library fail, and the last
 * calls the function that builds the options without mounting anything.
 */
import { provideChunkErrorResolver } from '@/core/app/stores/root'
import { logger } from '@/core/logging'
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, onTestFinished, vi } from 'vitest'
import { h, KeepAlive, nextTick, shallowRef, type ComponentInstance } from 'vue'
import { getPopperOptions } from './popperOptions'
import VPopper from './VPopper.vue'

type Props = Partial<ComponentInstance<typeof VPopper>['$props']>
/**
 * Runs the real transition instead of the stub of the test utilities, so hiding may end later than
 * the tap; that is why the closing is waited for.
 */
const global = { stubs: { transition: false } }
const slots = { reference: '<button>Рынки</button>', default: '<a>Исход</a>' }
const draw = (props: Props = {}) => mount(VPopper, { props, slots, attachTo: document.body, global })

const content = () => document.querySelector<HTMLElement>('.popper__content')!
const isVisible = () => content().style.display !== 'none'
const tap = async (element: Element) => {
  // Must bubble, since a tap elsewhere can only be noticed by a listener further up the tree.
  element.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await flushPromises()
}

it.each([false, true])(
  'opens and closes by its reference and by taps elsewhere, in the body: %s',
  async (isAppendToBody) => {
    const popper = draw({ isAppendToBody })
    const button = popper.get('button').element
    await tap(button)
    expect([isVisible(), content().parentElement === document.body]).toEqual([true, isAppendToBody])
    await tap(content().querySelector('a')!)
    expect(isVisible()).toBe(true)
    await tap(button)
    await vi.waitFor(() => expect(isVisible()).toBe(false))
    // Once closed, the content is back inside the popper in both rows, also when it stood in the
    // body while open.
    expect(content().parentElement).toBe(popper.element)

    await tap(button)
    await tap(document.body)
    // Two openings and two closings, one by the reference and one by the body, each reported
    // without arguments.
    expect(popper.emitted()).toMatchObject({ show: [[], []], hide: [[], []] })
  },
)

it('stays open when a tap inside removes what was tapped', async () => {
  await tap(draw().get('button').element)
  const link = content().querySelector('a')!
  // The link is gone from the content before the click has bubbled up to the document, so asking
  // then whether the content contains the target would answer no.
  link.addEventListener('click', () => link.remove())
  await tap(link)
  expect(isVisible()).toBe(true)
})

it('is not closed by the tap with which somebody else opens it', async () => {
  const popper = draw()
  const other = document.createElement('button')
  document.body.append(other)
  // Runs while the click is still at the button; the same click reaches the document afterwards,
  // with the popper already asked to open.
  other.addEventListener('click', () => popper.vm.show())
  await tap(other)
  expect(isVisible()).toBe(true)
})

it('asks to try again when its code could not be loaded', async () => {
  vi.spyOn(logger, 'error').mockReturnValue()
  // The retry itself lifts the failing mock, so the second import gets the real library and the
  // placement can appear.
  const tryAgain = vi.fn<() => Promise<void>>(async () => vi.doUnmock('@popperjs/core'))
  onTestFinished(() => vi.doUnmock('@popperjs/core'))
  provideChunkErrorResolver(tryAgain)
  onTestFinished(() => provideChunkErrorResolver(undefined))
  // That of an earlier test may still be under way, and would be shared.
  await import('@popperjs/core')
  vi.doMock('@popperjs/core', () => Promise.reject(new Error('offline')))
  await tap(draw().get('button').element)
  await vi.waitFor(() => expect(content().dataset['popperPlacement']).toBeDefined())
  expect(tryAgain).toHaveBeenCalledOnce()
})

it('closes on Escape and gives the focus back to its reference', async () => {
  const popper = draw()
  popper.vm.show()
  await nextTick()
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
  await nextTick()
  expect(popper.emitted('hide')).toHaveLength(1)
  expect(document.activeElement).toBe(popper.get('button').element)
})

it('closes when its page is put aside, and leaves nothing behind when it goes', async () => {
  const isShown = shallowRef(true)
  const onHide = vi.fn<() => void>()
  const page = () => h(VPopper, { isAppendToBody: true, onHide }, { reference: () => h('button') })
  // KeepAlive puts the popper aside instead of unmounting it when the paragraph takes its place,
  // which is a different path from the unmounting below.
  const app = mount(() => h(KeepAlive, () => (isShown.value ? page() : h('p'))), { attachTo: document.body, global })
  await tap(app.get('button').element)
  isShown.value = false
  await vi.waitFor(() => expect(document.querySelector('body > .popper__content')).toBeNull())
  expect(onHide).toHaveBeenCalledOnce()

  isShown.value = true
  await nextTick()
  await tap(app.get('button').element)
  app.unmount()
  await tap(document.body)
  expect(document.querySelector('.popper__content')).toBeNull()
  // Still the one call from being put aside: going away while open removes the content but reports
  // no further hiding.
  expect(onHide).toHaveBeenCalledOnce()
})

it("puts the owner's modifiers first, then the width of the reference and the offset", () => {
  // Shares its name with the built-in offset on purpose, to show which of the two comes later.
  const own = { name: 'offset', options: { offset: [-8, 8] } }
  const names = (hasOffset: boolean, isReferenceWide: boolean) =>
    getPopperOptions({ position: 'top', modifiers: [own], hasOffset, isReferenceWide }).modifiers!.map(
      ({ name, options }) => [name, options?.['offset']],
    )
  expect(names(false, false)).toEqual([['offset', [-8, 8]]])
  // With both flags on, the later offset `[0, 4]` holds over the owner's `[-8, 8]`; `sameWidth`
  // carries no options, hence undefined.
  expect(names(true, true)).toEqual([
    ['offset', [-8, 8]],
    ['sameWidth', undefined],
    ['offset', [0, 4]],
  ])
})
