/*
 * Counts how often the button is measured, under fake timers, while a dropdown opens, follows a
 * scrolling modal and closes.
 */
import { onPage } from '@/core/app/testing/onPage'
import { expect, it, vi } from 'vitest'
import { useDropdown } from './useDropdown'

it('follows its button through the scrolling of a modal, then gives the focus back', async () => {
  vi.useFakeTimers()
  document.body.innerHTML = '<div id="modal"><button>Страна</button></div>'
  const [modal, button] = [document.querySelector('#modal')!, document.querySelector('button')!]
  const measure = vi.spyOn(button, 'getBoundingClientRect')
  const { used: dropdown } = onPage(useDropdown)
  dropdown.dropdownButton.value = button

  dropdown.openDropdown()
  // Opening again while open returns early, so there is still one measurement.
  dropdown.openDropdown()
  expect(measure).toHaveBeenCalledTimes(1)

  modal.dispatchEvent(new Event('scroll'))
  vi.advanceTimersByTime(30)
  // Restarts the wait of 40 ms after 30 have passed, so two scrolls lead to one measurement, at 70
  // ms.
  modal.dispatchEvent(new Event('scroll'))
  vi.advanceTimersByTime(40)
  expect(measure).toHaveBeenCalledTimes(2)

  await dropdown.closeDropdown()
  expect(document.activeElement).toBe(button)
  modal.dispatchEvent(new Event('scroll'))
  vi.advanceTimersByTime(40)
  expect(measure).toHaveBeenCalledTimes(2)
})
