/*
 * Checks the small functions between a form and its inputs: how events become named values, which
 * hint or error is drawn, and which options get through to a field. Plain objects stand in for
 * events where only the target is read; the check box needs a real one.
 */
import { expect, it, vi } from 'vitest'
import {
  toCardExpirationPayload,
  toCheckboxPayload,
  toFilePayload,
  toIndexedFilePayload,
  toNestedInputPayload,
  useFilledEmitter,
} from './events'
import { getInputHintProps, isHintLink, isInputHintOptions } from './inputBase'
import { pickOptions } from './pickOptions'
import { emailPattern } from './values/emailPattern'
import { useFormCheckboxProps, useFormInputProps } from './widgetProps'

// Only a text of more than five characters is rewritten, from its first two and last two: "122025"
// gives "12" and "25". "1225" is short enough to stay as it is.
it.each([
  ['12/2025', '12/25'],
  ['122025', '12/25'],
  ['12/25', '12/25'],
  ['1225', '1225'],
  ['', ''],
])('reads the end of a card "%s" as "%s"', (value, expected) => {
  expect(toCardExpirationPayload({ target: { name: 'end', value } }).value).toBe(expected)
})

it('names the place of a value in the form', () => {
  const files = ['a', 'b', 'c'].map((name) => new File([], name))
  const target = { name: 'files', files, selectedIndex: 2 }
  expect(toIndexedFilePayload({ target }, true)).toEqual({
    name: 'files/2',
    value: files[2],
    fieldOriginalName: 'files',
  })
  // Without the flag the name of the list is left out; the path and the file stay the same.
  expect(toIndexedFilePayload({ target })).toEqual({ name: 'files/2', value: files[2] })
  expect(toFilePayload({ target: { name: 'photo', files: null } })).toEqual({ name: 'photo', value: undefined })
  expect(toNestedInputPayload({ target: { name: 'suffix', value: '912' } }, 'phone').name).toBe('phone/suffix')

  const box = Object.assign(document.createElement('input'), { type: 'checkbox', name: 'inner', checked: true })
  const event = new Event('change')
  // An event has no target until it is dispatched, and the payload reads the state of the box from
  // there. The name comes from the argument, so "inner" is not used.
  box.dispatchEvent(event)
  expect(toCheckboxPayload(event, 'terms')).toEqual({ name: 'terms', value: true })
})

it('says nothing more than that a field is filled', () => {
  const emit = vi.fn<(event: 'filled') => void>()
  useFilledEmitter(emit).emitFilled()
  expect(emit.mock.calls).toEqual([['filled']])
})

// Without options nothing is drawn. On the left an error in the options goes before the field's
// own, so "F" beats "E"; with isHintRight the field's own goes first, so "E" beats both "F" and
// "R".
it.each([
  { given: { error: 'E', hintMessage: 'M' }, drawn: {} },
  { given: { options: {}, error: 'E', hintMessage: 'M' }, drawn: { error: 'E', hint: 'M' } },
  { given: { options: { error: 'F' }, error: 'E' }, drawn: { error: 'F' } },
  { given: { options: { isHintRight: true, errorRight: 'R' } }, drawn: { errorRight: 'R' } },
  {
    given: { options: { isHintRight: true, error: 'F', errorRight: 'R' }, error: 'E', hintMessage: 'M' },
    drawn: { errorRight: 'E', hintRight: 'M' },
  },
])('$given gives the line $drawn', ({ given, drawn }) => {
  expect(getInputHintProps(given)).toEqual(drawn)
})

// Null passes as no link at all. Otherwise a text is needed, and an object as href has to say
// where it leads: an empty one is refused.
it.each([
  { link: null, isLink: true },
  { link: { href: { name: 'support' }, text: 'Помощь' }, isLink: true },
  { link: { href: 'https://example.com', target: '_blank', text: 'Помощь' }, isLink: true },
  { link: { href: '/support' }, isLink: false },
  { link: { href: {}, text: 'Помощь' }, isLink: false },
])('$link is a hint link: $isLink', ({ link, isLink }) => {
  expect(isHintLink(link)).toBe(isLink)
  expect(isInputHintOptions({ hintLink: link })).toBe(isLink)
})

it('lets options replace all but the error of a text and the state of a check box', () => {
  const props = {
    name: 'city',
    title: 'Город',
    value: false,
    error: 'E',
    options: { label: 'Город проживания', checked: true },
  }
  expect(useFormInputProps(props).value).toMatchObject({ label: 'Город проживания', error: 'E' })
  // The state comes from the value, false, although the options say true.
  expect(useFormCheckboxProps(props).value).toMatchObject({ label: 'Город проживания', error: 'E', checked: false })
})

it('lets no option of the server run as code', () => {
  const onClick = () => {}
  const harmless = { placeholder: 'a', onClick, mask: '99' }
  // Vue takes a leading dot as a property and a leading caret as an attribute, so these spellings
  // must be dropped like the plain ones. A handler that is a function stays; one given as text
  // goes.
  const harmful = { innerHTML: '<img>', '.innerHTML': '<img>', '^onclick': 'a()', onfocus: 'a()', srcdoc: '<p>' }
  expect(pickOptions({ ...harmful, ...harmless })).toEqual(harmless)
})

it.each([
  ["O'Brien.Jr@Mail.example.com", true],
  ['a@example', false],
  ['.a@example.com', false],
  ["'a@example.com", false],
  ['a@example..com', false],
  ['a@example.com.', false],
  ['почта@example.com', false],
])('%s is an e-mail address: %s', (address, isAddress) => {
  // A bare test also matches in the middle of a text, so the pattern itself must cover the whole
  // address to refuse a leading or a trailing dot.
  expect(new RegExp(emailPattern).test(address)).toBe(isAddress)
})
