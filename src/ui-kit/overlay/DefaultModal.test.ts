/*
 * Exercises the modal frame in a real document: the ways to close it, its top bar, the focus, the
 * shared id and modals inside modals. The modals are attached to the body because focus and
 * bubbling keys need a connected element. Closing means emitting close; the modal stays mounted
 * until a test unmounts it, so the emitted events add up and are compared by count.
 */
import { resetEventsBus } from '@/core/bus'
import { mount } from '@vue/test-utils'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { IconName } from '../enums'
import DefaultModal from './DefaultModal.vue'
import { takeBackStep } from './layers'
import ModalWindowHeader from './ModalWindowHeader.vue'
import type { DefaultModalProps } from './ModalWindowProps'

afterEach(resetEventsBus)

const attachTo = document.body
const openModal = (props: DefaultModalProps, slots = {}) => mount(DefaultModal, { props, slots, attachTo })
type Modal = ReturnType<typeof openModal>

/**
 * Sends the key from wherever the focus is, as a browser does, and returns the event so that a
 * test can see whether its default action was prevented.
 */
const press = (key: string, options: KeyboardEventInit = {}) => {
  const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...options })
  ;(document.activeElement ?? document.body).dispatchEvent(event)
  return event
}

describe('a way out', () => {
  // Each entry tries one way to close. A trigger on an element that was not found throws, so a row
  // of the table below must draw both the overlay and a button in the top bar.
  const ways: Record<string, (modal: Modal) => unknown> = {
    overlay: (modal) => modal.find('.overlay').trigger('click'),
    topBar: (modal) => modal.find('.modal-header button').trigger('click'),
    escape: () => press('Escape'),
    phone: () => document.dispatchEvent(new Event('backbutton')),
    router: () => takeBackStep(),
  }
  const all = Object.keys(ways)

  it.each<{ given: DefaultModalProps; open: string[] }>([
    { given: {}, open: all },
    { given: { isOverlayCloseAllowed: false }, open: all.filter((way) => way !== 'overlay') },
    { given: { isCloseAllowed: false, isCloseAsBack: true }, open: [] },
  ])('of a modal with $given: $open', async ({ given, open }) => {
    const modal = openModal(given)
    const closing: string[] = []
    for (const way of all) {
      const before = modal.emitted('close')?.length ?? 0
      await ways[way]!(modal)
      // Exactly one more close counts; a way that emitted it twice would be missing from the list.
      if ((modal.emitted('close')?.length ?? 0) === before + 1) closing.push(way)
    }
    expect(closing).toEqual(open)
  })

  it('leads out of the top modal only', () => {
    // The upper modal forbids closing, and must still keep the key and the back step from reaching
    // the lower one.
    const modals = [openModal({}), openModal({ isCloseAllowed: false })]
    const closed = () => modals.map((modal) => modal.emitted('close')?.length ?? 0)
    press('Escape')
    // True means that a modal has taken the step, even though none closes; with no modal left, the
    // last call gives false.
    expect(takeBackStep()).toBe(true)
    expect(closed()).toEqual([0, 0])
    modals.pop()!.unmount()
    press('Escape')
    expect(closed()).toEqual([1])
    modals.pop()!.unmount()
    expect(takeBackStep()).toBe(false)
  })

  it('is not taken by keys that something inside has used', () => {
    const modal = openModal({})
    // While an input method is composing text, Escape belongs to it and not to the modal.
    press('Escape', { isComposing: true })
    modal.element.addEventListener('keydown', (event: Event) => event.preventDefault())
    press('Escape')
    expect(modal.emitted('close')).toBeUndefined()
  })
})

// A bar lists the icon before the title, the title and the icon after it; null means that there is
// no top bar. At full height the cross moves to the front, and a header slot replaces the bar even
// when there is text for it.
it.each<{ given: DefaultModalProps; slots?: object; bar: (string | undefined)[] | null }>([
  { given: {}, bar: [undefined, undefined, IconName.CROSS] },
  { given: { isCloseAllowed: false }, bar: null },
  { given: { isCloseAllowed: false, isAlert: true }, bar: [undefined, '\u00a0'] },
  { given: { isCloseAllowed: false, isAlert: true, isTopBarHidden: true }, bar: null },
  { given: { isFullHeight: true }, bar: [IconName.CROSS, '\u00a0'] },
  { given: { isCloseAsBack: true, topBarText: 'Страна' }, bar: [IconName.ARROW_LEFT, 'Страна'] },
  { given: { topBarText: 'Страна' }, slots: { default: 'Россия' }, bar: [undefined, 'Страна'] },
  { given: { isFullHeight: true }, slots: { default: 'Россия' }, bar: [IconName.CROSS, '\u00a0'] },
  { given: { topBarText: 'Страна' }, slots: { header: '<b>Свой</b>' }, bar: null },
])('the top bar with $given and $slots shows $bar', ({ given, slots = {}, bar }) => {
  const header = openModal(given, slots).findComponent(ModalWindowHeader)
  const { prefixIconName, title, suffixIconName } = header.exists() ? header.props() : {}
  // Empty titles count as undefined, while a non-breaking space is kept. For a missing bar all
  // three values are undefined, so the next line has to tell it from an empty one.
  expect([prefixIconName, title || undefined, suffixIconName]).toEqual([bar?.[0], bar?.[1], bar?.[2]])
  expect(header.exists()).toBe(bar !== null)
})

describe('the focus', () => {
  const addButton = (label: string) => {
    const button = document.createElement('button')
    button.textContent = label
    document.body.append(button)
    return button
  }
  const buttons = [{ label: 'Да' }, { label: 'Нет' }]
  const focused = () => document.activeElement?.textContent

  it('goes into the dialog, around in it, and back', () => {
    const opener = addButton('Открыть')
    opener.focus()
    const modal = openModal({ buttons })
    expect(document.activeElement).toBe(modal.element)
    // The focus is on the dialog itself, so going backwards wraps round to the last button, and
    // the next Tab wraps forward to the first.
    press('Tab', { shiftKey: true })
    expect(focused()).toBe('Нет')
    expect(press('Tab').defaultPrevented).toBe(true)
    expect(document.activeElement?.getAttribute('aria-label')).toBe('Закрыть')
    // In the middle the browser finds the way.
    expect(press('Tab').defaultPrevented).toBe(false)
    // Puts the focus outside while the dialog is open; the next Tab must bring it back in,
    // although the key is pressed outside the modal's element.
    opener.focus()
    press('Tab')
    expect(modal.element.contains(document.activeElement)).toBe(true)

    modal.unmount()
    expect(document.activeElement).toBe(opener)
  })

  it('stays with a button that has asked for it, and where the page has put it meanwhile', () => {
    const modal = openModal({ buttons: [{ label: 'Да', isAutofocus: true }] })
    expect(focused()).toBe('Да')
    const other = addButton('Дальше')
    other.focus()
    // The focus has left the dialog before it closes, so closing must not pull it back to an
    // earlier element.
    modal.unmount()
    expect(document.activeElement).toBe(other)
  })

  it('finds back past a dialog that was closed first', () => {
    const opener = addButton('Открыть')
    opener.focus()
    const sheet = openModal({ buttons })
    // The second dialog opens from this button, which is gone by the time that dialog closes; the
    // focus then has to return to the opener of the first.
    sheet.findAll('button').at(-1)!.element.focus()
    const question = openModal({ buttons })
    sheet.unmount()
    expect(document.activeElement).toBe(question.element)
    question.unmount()
    expect(document.activeElement).toBe(opener)
  })
})

it('gives the known id to one modal, the top one', async () => {
  const modals = [openModal({}), openModal({}), openModal({ isInnerModal: true })]
  const ids = () => modals.map((modal) => modal.attributes('id'))
  await nextTick()
  // The inner modal was opened last but does not count, so the id goes to the second. Once that
  // one is gone, the first takes it over.
  expect(ids()).toEqual([undefined, 'outerModalContainer', undefined])
  modals.splice(1, 1)[0]!.unmount()
  await nextTick()
  expect(ids()).toEqual(['outerModalContainer', undefined])
})

it('closes an inner modal by a tap beside the modal that it stands in', async () => {
  const closeInner = vi.fn<() => void>()
  const outer = openModal({}, { content: () => h(DefaultModal, { isInnerModal: true, onClose: closeInner }) })
  // A further modal on top shows that the tap works by where the inner modal stands, not by which
  // modal is the top one.
  openModal({})
  await nextTick()
  await outer.find('.modal__click-catcher').trigger('click')
  expect(closeInner).toHaveBeenCalledOnce()
  expect(outer.emitted('close')).toBeUndefined()
})
