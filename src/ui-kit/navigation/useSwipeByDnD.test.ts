/*
 * Starts a drag inside a mounted component, which gives the composable the scope it needs, and
 * sends mouse events to the window.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { useSwipeByDnD } from './useSwipeByDnD'

it('drags a row with the mouse until the button is released anywhere', () => {
  const row = document.createElement('div')
  row.scrollLeft = 50
  mount({
    setup: () => useSwipeByDnD(row).swipeByDnDonMouseDown(),
    render: () => null,
  })
  const move = (movementX: number) => window.dispatchEvent(new MouseEvent('mousemove', { movementX }))
  // The movement is subtracted: 50 - (-30) = 80.
  move(-30)
  expect(row.scrollLeft).toBe(80)
  window.dispatchEvent(new MouseEvent('mouseup'))
  move(-30)
  expect(row.scrollLeft).toBe(80)
})
