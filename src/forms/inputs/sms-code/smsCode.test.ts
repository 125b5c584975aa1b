import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import type { InputPayload } from '../../core/events'
import { paste } from '../testing/widgetEvents'
import FormSmsCode from './FormSmsCode'

function draw(value = '') {
  const log: string[] = []
  const note = (event: string) => (payload: InputPayload) =>
    log.push(`${event} ${String(payload.value).replaceAll(' ', '_')}`)
  const listeners = { onInput: note('input'), onChange: note('change'), onFocus: note('focus'), onBlur: note('blur') }
  const widget = mount(FormSmsCode, {
    props: { name: 'code', value, options: { size: 4 }, ...listeners },
    attachTo: document.body,
  })
  const cells = widget.findAll('input').map(({ element }) => element)
  const focused = () => cells.indexOf(document.activeElement as HTMLInputElement)
  /** Puts the focus into a cell, and forgets what that has sent. */
  const enter = (index: number) => {
    cells[index]!.focus()
    log.length = 0
  }
  /** What the browser has made of the focused cell's text. */
  const setText = (text: string, inputType = 'insertText') => {
    const cell = cells[focused()]!
    cell.value = text
    cell.dispatchEvent(new InputEvent('input', { inputType }))
    return nextTick()
  }
  return { widget, cells, log, focused, enter, setText }
}

it('acts as one field: begins in the first cell, moves on by itself, and reports the finished code', async () => {
  vi.useFakeTimers()
  const { cells, log, focused, setText } = draw()
  cells[2]!.focus()
  expect(focused()).toBe(0)
  for (const digit of '4821') await setText(digit)
  vi.runAllTimers()
  expect(log).toEqual([
    'focus ____',
    'input 4___',
    'input 48__',
    'input 482_',
    'input 4821',
    'change 4821',
    'blur 4821',
  ])
})

it.each([
  { what: 'a suggested code', old: '', at: 0, text: '4821', code: '4821', next: 1 },
  { what: 'a suggested code in place of a digit', old: '4', at: 0, text: '4821', code: '4821', next: 1 },
  { what: 'a suggested code behind a digit', old: '4', at: 0, text: '44821', code: '4821', next: 1 },
  { what: 'a suggested code in a later cell', old: '1', at: 1, text: '4821', code: '4821', next: 2 },
  { what: 'a digit behind another', old: '48', at: 0, text: '47', code: '78__', next: 1 },
  { what: 'a letter in an empty cell', old: '4', at: 1, text: 'x', code: '4___', next: 1 },
  { what: 'a letter in a filled cell', old: '4', at: 0, text: '4x', code: '4___', next: 1 },
])('takes $what', async ({ old, at, text, code, next }) => {
  const { cells, log, focused, enter, setText } = draw(old)
  enter(at)
  await setText(text)
  expect(log[0]).toBe(`input ${code}`)
  expect(cells.map(({ value }) => value || '_').join('')).toBe(code)
  expect(focused()).toBe(next)
})

it.each([
  { old: '', at: 0, text: ' 4821\n', events: ['input 4821', 'change 4821', 'blur 4821'] },
  { old: '', at: 0, text: '48 21', events: ['input 4821', 'change 4821', 'blur 4821'] },
  { old: '1111', at: 0, text: '4821', events: ['input 4821', 'change 4821', 'blur 4821'] },
  { old: '1', at: 2, text: '4821', events: ['input 1_48'] },
  { old: '', at: 0, text: '48-21', events: ['input 48_2'] },
  { old: '', at: 0, text: '', events: [] },
])('pasting "$text" into cell $at of "$old" sends $events', ({ old, at, text, events }) => {
  const { cells, log, enter } = draw(old)
  enter(at)
  paste(cells[at]!, text)
  expect(log).toEqual(events)
})

it('deletes in place, then backwards, with or without a key event', async () => {
  const { cells, log, focused, enter, setText } = draw('48')
  enter(1)
  await setText('', 'deleteContentBackward')
  expect(focused()).toBe(1)
  cells[1]!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Backspace' }))
  expect(focused()).toBe(0)
  cells[0]!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Backspace' }))
  expect(log).toEqual(['input 4___', 'input ____'])
})

it('reports leaving once, and not the way from cell to cell', () => {
  vi.useFakeTimers()
  const { cells, log, enter } = draw('4')
  enter(0)
  cells[0]!.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight' }))
  vi.runAllTimers()
  expect(log).toEqual([])
  cells[1]!.blur()
  vi.runAllTimers()
  expect(log).toEqual(['blur 4___'])
})

it('disables all cells together', async () => {
  const { widget } = draw()
  await widget.setProps({ disabled: true })
  expect(widget.get('fieldset').element.disabled).toBe(true)
})
