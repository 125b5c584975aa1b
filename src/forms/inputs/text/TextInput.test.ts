import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick, type ComponentInstance } from 'vue'
import { sleep } from '@/core/async'
import { standInPhone } from '@/device/testing/standInPhone'
import FormText from './FormText.vue'
import SuggestEmailInput from './SuggestEmailInput.vue'
import TextInput from './TextInput.vue'

type Props = Partial<ComponentInstance<typeof TextInput>['$props']>
const draw = (props: Props = {}) => {
  const input = mount(TextInput, { props: { name: 'field', ...props }, attachTo: document.body })
  const field = input.get('input').element
  return { input, field }
}

/** Types as the browser does: it changes the text first, and tells of it then. */
function type(field: HTMLInputElement, data: string, options: InputEventInit = {}) {
  field.setRangeText(data, field.selectionStart!, field.selectionEnd!, 'end')
  field.dispatchEvent(new InputEvent('input', { data, inputType: 'insertText', bubbles: true, ...options }))
  return nextTick()
}
async function press(field: HTMLInputElement, key: string) {
  const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })
  field.dispatchEvent(event)
  await nextTick()
  return event.defaultPrevented
}
const reported = (input: ReturnType<typeof draw>['input'], event: string) =>
  (input.emitted<[{ target: { value: string } }]>(event) ?? []).map(([{ target }]) => target.value)

it('reports each change of the text once, and takes the next value of its owner', async () => {
  const { input, field } = draw({ value: 'Сур' })
  field.setSelectionRange(3, 3)
  await type(field, 'о')
  field.dispatchEvent(new Event('input'))
  expect(reported(input, 'input')).toEqual(['Суро'])
  await input.setProps({ value: 'Сурок' })
  expect(field.value).toBe('Сурок')
  field.focus()
  field.blur()
  expect([...reported(input, 'focus'), ...reported(input, 'blur')]).toEqual(['Сурок', 'Сурок'])
})

it('holds the digits of a masked text and keeps the caret where the typing goes on', async () => {
  const { input, field } = draw({ mask: '99/99' })
  for (const digit of '123') await type(field, digit)
  expect([field.value, field.selectionStart]).toEqual(['12/3', 4])
  await type(field, 'ж')
  expect(reported(input, 'input')).toEqual(['1', '12', '123'])

  field.setSelectionRange(3, 3)
  expect(await press(field, 'Backspace')).toBe(true)
  expect([field.value, field.selectionStart]).toEqual(['13', 1])
  field.setSelectionRange(0, 0)
  await press(field, 'Backspace')
  expect(await press(field, '7')).toBe(false)
  field.setSelectionRange(0, 2)
  await press(field, '7')
  expect([field.value, field.selectionStart]).toEqual(['7', 1])
  expect(reported(input, 'input').slice(3)).toEqual(['13', '7'])

  const clipboardData = new DataTransfer()
  clipboardData.setData('text', '98 76')
  field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }))
  await nextTick()
  expect([field.value, reported(input, 'input').at(-1)]).toEqual(['79/87', '7987'])
})

it('leaves a text alone while the keyboard composes it', async () => {
  const { input, field } = draw({ mask: '99/99' })
  await type(field, '123', { isComposing: true })
  expect([field.value, ...reported(input, 'input')]).toEqual(['123', '123'])
  field.dispatchEvent(new CompositionEvent('compositionend', { data: '123', bubbles: true }))
  await nextTick()
  expect([field.value, field.selectionStart, ...reported(input, 'input')]).toEqual(['12/3', 4, '123'])
})

it('takes the next value of its owner also while the keyboard composes', async () => {
  const { input, field } = draw({ mask: '99/99' })
  await type(field, '12', { isComposing: true })
  await input.setProps({ value: '12' })
  expect(field.value).toBe('12')
  await input.setProps({ value: '9876' })
  expect(field.value).toBe('98/76')
})

it('can be cleared while the keyboard composes', async () => {
  const { input, field } = draw({ mask: '99/99' })
  field.focus()
  await type(field, '123', { isComposing: true })
  expect(input.get('.text-input__masked-placeholder').text()).toBe('123X')
  await input.get('.icon-input-clear button').trigger('mousedown')
  expect(field.value).toBe('')
})

it('is cleared by a press that leaves the focus in the field', async () => {
  const { input, field } = draw({ value: '912', mask: '999', suffixIconName: 'info-outline' })
  expect(input.find('.icon-input-clear').exists()).toBe(false)
  field.focus()
  await nextTick()
  expect(input.find('.text-input__icon-suffix').exists()).toBe(false)
  const button = input.get('.icon-input-clear button')
  expect(button.attributes('aria-label')).toBeTruthy()
  const event = new MouseEvent('mousedown', { bubbles: true, cancelable: true })
  button.element.dispatchEvent(event)
  await button.trigger('mouseup')
  expect([event.defaultPrevented, field.value]).toEqual([true, ''])
  expect(input.emitted()).toMatchObject({ change: [[{ target: { value: '', name: 'field' } }]], clear: [[true]] })
  expect(input.emitted('input')).toBeUndefined()
  expect(input.find('.text-input__icon-suffix').exists()).toBe(true)
})

it.each<{ given: Props; native: Record<string, string> }>([
  { given: { type: 'number' }, native: { type: 'tel', inputmode: 'numeric' } },
  { given: { type: 'tel' }, native: { type: 'tel', inputmode: 'tel' } },
  { given: { type: 'email' }, native: { type: 'email', inputmode: 'email', autocomplete: 'email' } },
  { given: { type: 'email', autocomplete: 'off' }, native: { autocomplete: 'off' } },
  { given: {}, native: { type: 'text', inputmode: 'text' } },
])('$given asks for the keyboard $native', ({ given, native }) => {
  expect(draw(given).input.get('input').attributes()).toMatchObject(native)
})

it('ties label, hint and error to the field', async () => {
  standInPhone()
  const { input, field } = draw({ label: 'Город', hint: 'Как в паспорте', hintLink: { href: '#/a', text: 'Зачем?' } })
  const line = () => document.getElementById(field.getAttribute('aria-describedby')!)!
  expect(field.labels?.[0]?.textContent).toBe('Город')
  expect(line().querySelector('a')?.getAttribute('href')).toBe('#/a')
  await input.setProps({ error: 'Заполните поле' })
  expect([line().textContent, field.getAttribute('aria-invalid')]).toEqual(['Заполните поле', 'true'])
  await input.setProps({ error: '', hintLink: { href: 'javascript:alert(1)', text: 'Приз' } })
  expect([line().textContent, line().querySelector('a')]).toEqual(['Приз', null])
})

it('says at once that it is left, but shows it only when the tap that takes its focus has landed', async () => {
  const { input, field } = draw({ name: 'city' })
  const press = (type: string) => document.body.dispatchEvent(new MouseEvent(type, { bubbles: true }))
  const isDrawnFocused = () => input.find('.raw-wrapper-input--focus').exists()
  field.focus()
  press('mousedown')
  field.blur()
  await input.setProps({ error: 'Wrong' })
  expect(input.emitted('blur')).toHaveLength(1)
  expect(isDrawnFocused()).toBe(true)
  expect(input.text()).not.toContain('Wrong')

  press('mouseup')
  await sleep(0)
  await nextTick()
  expect(isDrawnFocused()).toBe(false)
  expect(input.text()).toContain('Wrong')
})

it('completes an address once its "@" is typed', async () => {
  const input = mount(SuggestEmailInput, { props: { name: 'email', suggestion: ['a.ru', 'b.ru'] } })
  const offered = async (value: string) => {
    await input.setProps({ value })
    return input.findAll('option').map((option) => option.attributes('value'))
  }
  expect(await offered('me')).toEqual([])
  expect(await offered('@')).toEqual([])
  expect(await offered('me@x@y')).toEqual(['me@a.ru', 'me@b.ru'])
})

it('tells a form the name of its field', async () => {
  const options = { suffixIconName: 'info-outline', clickableIcon: true, mask: { pattern: 5 } }
  const widget = mount(FormText, { props: { name: 'city', title: 'Город', options }, attachTo: document.body })
  await widget.get('.text-input__icon-clickable').trigger('mousedown')
  await widget.get('input').setValue('Орёл')
  ;(widget.vm as unknown as { focus: () => void }).focus()
  expect(document.activeElement).toBe(widget.get('input').element)
  expect(widget.emitted()).toMatchObject({
    'icon-suffix-click': [['city']],
    input: [[{ name: 'city', value: 'Орёл' }]],
  })
})
