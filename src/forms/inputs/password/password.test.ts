/*
 * Checks passwords on two levels: the bare functions that rate a password and list its rules, then
 * the two form widgets that show the results. The rating and the checklist are independent of each
 * other: the first has fixed demands, the second takes groups of rules. The widget tests follow a
 * field through focus, typing and blur, as the state of the focus decides how an unmet rule looks.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import { PasswordStrength } from '../../core/values/password'
import { payloadsOf } from '../testing/widgetEvents'
import FormPassword from './FormPassword'
import FormPasswordValidator from './FormPasswordValidator'
import { getPasswordStrength } from './getPasswordStrength'
import { checkPassword } from './passwordRules'

// Weak are seven characters, no letter, no digit, and no Latin letter. "abcdefg1" has a pool of 1
// + 10 + 26 = 37, so 8 × log2(37) rounds to 42 bits, below 46. A space adds 15 to the pool, and 8
// × log2(52) = 45.6 rounds up to just 46. Cyrillic letters share the pool of the Latin ones, so a
// capital "С" adds 26 and gives 48 bits.
it.each([
  ['Ab1-efg', PasswordStrength.Weak],
  ['123456789012', PasswordStrength.Weak],
  ['abcdefghIJKL', PasswordStrength.Weak],
  ['Сурок-12345', PasswordStrength.Weak],
  ['abcdefg1', PasswordStrength.Medium],
  ['ABCDEFG1', PasswordStrength.Medium],
  ['суроккa1', PasswordStrength.Medium],
  ['Суроккa1', PasswordStrength.Strong],
  ['abcdef 1', PasswordStrength.Strong],
  ['abcdef~1', PasswordStrength.Strong],
  ['abcdefgh1', PasswordStrength.Strong],
])('%s is %s', (password, strength) => {
  expect(getPasswordStrength(password)).toBe(strength)
})

it('stops asking for the other rules of a group once enough are met', () => {
  const rules = ['a', 'b', 'c'].map((letter) => ({ message: letter, regexp: letter }))
  const listed = (password: string) =>
    checkPassword(password, [{ rules, requiredValidRules: 2 }]).map(({ message, isMet }) => `${message} ${isMet}`)
  // One rule of the two required is met, so the whole group is listed. With "ca" two are met and
  // "b" drops out; the order is that of the rules, not of the password.
  expect(listed('b')).toEqual(['a false', 'b true', 'c false'])
  expect(listed('ca')).toEqual(['a true', 'c true'])
})

it('counts a broken rule as not met, and reports it once', () => {
  const warn = vi.spyOn(logger, 'warn').mockReturnValue()
  const groups = [{ rules: [{ message: 'broken', regexp: '(' }], requiredValidRules: 1 }]
  // The password holds the very text of the pattern, so a search for it as plain text would
  // wrongly count as met. The second password differs, to show that the warning is remembered by
  // pattern.
  checkPassword('(', groups)
  expect(checkPassword('((', groups)).toEqual([{ message: 'broken', isMet: false }])
  expect(warn).toHaveBeenCalledOnce()
})

it('keeps unmet rules neutral while the customer types, and shows the field error only when they say nothing', async () => {
  const widget = mount(FormPasswordValidator, {
    props: { name: 'password', options: {}, error: 'too well known' },
    attachTo: document.body,
  })
  // The second class of a line carries its status behind "--"; a line without such a class is
  // neutral.
  const lines = () =>
    widget.findAll('.password-validator-template-item').map((line) => line.classes()[1]?.split('--')[1] ?? 'neutral')
  expect(lines()).toEqual([])
  expect(widget.text()).toBe('too well known')

  await widget.get('input').trigger('focus')
  await widget.setProps({ value: '12345678' })
  expect(lines()).toEqual(['success', 'neutral'])
  expect(widget.text()).not.toContain('too well known')
  await widget.get('input').trigger('blur')
  expect(lines()).toEqual(['success', 'error'])

  // Now no rule is left unmet, so the list gives way to the field's error, and returns as a single
  // line once that is gone.
  await widget.setProps({ value: '1234567a' })
  expect(widget.text()).toBe('too well known')
  await widget.setProps({ error: undefined })
  expect(lines()).toEqual(['success'])
})

it('shows the password on request, without letting the keyboard or the analytics learn it', async () => {
  // The name in the options must lose to the widget's own, or the form would store the password
  // under "other".
  const widget = mount(FormPassword, { props: { name: 'password', options: { name: 'other' } } })
  const field = widget.get('input')
  expect(widget.find('button').exists()).toBe(false)
  await field.setValue('secret')
  expect(payloadsOf(widget, 'input')).toEqual([{ name: 'password', value: 'secret' }])
  expect(field.attributes('type')).toBe('password')

  await widget.get('button').trigger('mousedown')
  // As plain text the field no longer gets the browser's special treatment of passwords, so these
  // attributes have to be set explicitly.
  expect(field.attributes()).toMatchObject({ type: 'text', autocapitalize: 'none', spellcheck: 'false' })
  expect(field.classes()).toContain('ym-disable-keys')
})

it.each([
  { when: 'it is asked for', options: { useComplexity: true }, isShown: true },
  { when: 'it is not asked for', options: {}, isShown: false },
  { when: 'there is an error', options: { useComplexity: true, error: 'wrong' }, isShown: false },
  { when: 'the field is empty', options: { useComplexity: true, value: '' }, isShown: false },
  {
    when: 'a link has its place',
    options: { useComplexity: true, hintLinkRight: { href: '#', text: 'Help' } },
    isShown: false,
  },
])('the strength shows when $when: $isShown', ({ options, isShown }) => {
  // "abcdefg1" rates as medium, hence the class below. The options go over the widget's
  // properties, which is how the empty value replaces this one.
  const widget = mount(FormPassword, { props: { name: 'password', value: 'abcdefg1', options } })
  expect(widget.find('.password-input__complexity--medium.password-input__complexity--visible').exists()).toBe(isShown)
})
