/*
 * Drives usePageScroll through bus events and reads the outcome from the document: the class on
 * the root element, or a call of scrollIntoView.
 */
import { onPage } from '@/core/app/testing/onPage'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { expect, it, vi } from 'vitest'
import { usePageScroll } from './usePageScroll'

const { LAYOUT_CONTENT_SCROLL_DISABLE: lock, LAYOUT_CONTENT_SCROLL_ENABLE: unlock } = AppBusEvent

function start() {
  const bus = useEventsBus()
  bus.initialize()
  onPage(usePageScroll)
  return bus
}

it('holds the page until everybody who covers it has gone', () => {
  const bus = start()
  const isLocked = () => document.documentElement.classList.contains('disable-scroll')
  const steps = [
    [lock, 'modal'],
    [lock, 'modal'],
    [lock, 'slip'],
    [unlock, 'modal'],
    [unlock, 'slip'],
    [unlock, 'slip'],
    [unlock, 'modal'],
  ] as const
  // After three steps "modal" counts 2 and "slip" 1. The second unlock of "slip" finds nothing
  // left and must not use up the last "modal", so only the seventh step frees the page.
  const states = steps.map(([event, reason]) => {
    bus.emit(event, { reason })
    return isLocked()
  })
  expect(states).toEqual([true, true, true, true, true, true, false])
})

it('goes to an element of the page, and stays for one in a dialog or for none', () => {
  const bus = start()
  document.body.innerHTML = '<i id="part"></i>'
  const scrolled = vi.spyOn(document.getElementById('part')!, 'scrollIntoView')
  // This element exists, so inModal alone holds the page; the next event fails on the lookup.
  bus.emit(AppBusEvent.SCROLL_TO_ELEMENT_ID, { id: 'part', inModal: true })
  bus.emit(AppBusEvent.SCROLL_TO_ELEMENT_ID, { id: 'other' })
  expect(scrolled).not.toHaveBeenCalled()
  bus.emit(AppBusEvent.SCROLL_TO_ELEMENT_ID, { id: 'part' })
  expect(scrolled).toHaveBeenCalledOnce()
})
