/*
 * Mounts the form component and checks what a customer and a screen notice of it: when the button
 * is enabled, what is emitted, where focus and scrolling go, and which faults end in a dialog.
 * Tests of plain data flow use a bare form with helpers for typing and submitting, while those
 * about focus, scrolling or dialogs mount the form into the document. Updates are asynchronous, so
 * an expectation about the page has to wait for a tick or for flushed promises first.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { h, nextTick, type ComponentInstance, type ComponentPublicInstance } from 'vue'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import type { FormUiSchemaField } from '@/core/utils/form'
import { standInPhone } from '@/device/testing/standInPhone'
import { Tag } from '@/ui-kit/enums'
import FormText from '../inputs/text/FormText.vue'
import { FormFocusType, type FormOutput, type FormUiSchema } from './schema'
import { asRecord, drawBareForm, loadFormTexts, phoneForm } from './testing/drawForm'
import VForm from './VForm.vue'
import type { FormWidgetSlotProps } from './widgetSlot'

beforeEach(loadFormTexts)

/**
 * The minimum length makes "x" a value that is present but not yet good enough, which the button
 * tests rely on.
 */
const schema = { required: ['a', 'b'], properties: { a: { minLength: 2 }, b: {} } }
const twoFields = { fields: { a: {}, b: {} } }

/**
 * Attached to the document, because an element outside it can't become the active one. Later
 * properties win, so a test may replace the schema too.
 */
const draw = (uiSchema: FormUiSchema, more: Partial<ComponentInstance<typeof VForm>['$props']> = {}, slots = {}) =>
  mount(VForm, { props: { schema, uiSchema, ...more }, slots, attachTo: document.body })
const focusedName = () => document.activeElement?.getAttribute('name')

describe('the submit button', () => {
  // The two flags are the button's state before and after "a" is valid. With two counted fields it
  // is enabled at once, even though "b" is empty; with a single counted field it waits for that
  // one. A required value that is missing and not counted keeps it disabled to the end.
  it.each<[string, FormUiSchemaField, boolean, boolean]>([
    ['a second field', {}, true, true],
    ['a hidden field', { hidden: true }, false, true],
    ['a required value that is only carried', { widget: 'Hidden' }, false, false],
    ['a disabled field', { disabled: true, default: 'x' }, false, true],
    ['a required agreement that is not counted', { isIgnoredByDisableCounter: true }, false, false],
  ])('beside %s', async (_, b, isEnabledAtFirst, isEnabledOnceFilled) => {
    const { form, type } = drawBareForm(schema, { fields: { a: {}, b } })
    const isEnabled = () => !form.get('button').element.disabled
    expect(isEnabled()).toBe(isEnabledAtFirst)
    // One character is below the minimum of two, so nothing may change yet.
    type('a', 'x')
    await nextTick()
    expect(isEnabled()).toBe(isEnabledAtFirst)
    type('a', 'xy')
    await nextTick()
    expect(isEnabled()).toBe(isEnabledOnceFilled)
  })

  it('waits for a whole phone number that the server has not refused, and reports taps meanwhile', async () => {
    // A refusal belongs to one value at one path, so it has to stop applying as soon as the number
    // differs.
    const customErrors = { 'phone/suffix': [{ value: '9000000000', message: 'Taken' }] }
    const { form, type } = drawBareForm(phoneForm.schema, phoneForm.uiSchema, { customErrors })
    // The tap goes to the mask and not to the disabled button, and is reported without errors or a
    // field.
    await form.get('.form__button-mask').trigger('click')
    expect(form.emitted('disabled-button-click')).toMatchObject([[{ errors: null, field: '' }]])
    // The first number is too short, the second is whole but refused, and the third differs from
    // it by one digit and passes.
    for (const [number, isDisabled] of Object.entries({ '900': true, '9000000000': true, '9000000001': false })) {
      type('phone/suffix', number)
      await nextTick()
      expect(form.get('button').element.disabled).toBe(isDisabled)
    }
  })

  // The value arrives under the path of an item, "a/0", yet must satisfy the rule on the list "a".
  // The UI schema gives only an order here, with no entry for the field.
  it('counts a required list as filled with its first file', async () => {
    const { form, type } = drawBareForm({ required: ['a'], properties: { a: { type: 'array' } } }, { order: ['a'] })
    expect(form.get('button').element.disabled).toBe(true)
    type('a/0', new File([], 'a.png'))
    await nextTick()
    expect(form.get('button').element.disabled).toBe(false)
  })

  it('submits once for a tap, errors or not, and shows the first fault without opening the keyboard', async () => {
    // "b" is drawn before "a", while the schema requires "a" first. The first fault is thus the
    // one highest on the screen, not the first in the schema.
    const form = draw({ fields: { c: {}, b: { title: 'B' }, a: { title: 'A' } }, submitButton: { id: 'send' } })
    const scrolled = vi.spyOn(HTMLElement.prototype, 'scrollIntoView')
    form.get<HTMLElement>('[data-test-el=send]').element.click()
    await flushPromises()
    const outputs = form.emitted<[FormOutput]>('submit')!
    // The whole list of outputs is compared, so a second submit for the same tap would fail here.
    expect(outputs.map(([{ errors }]) => asRecord(errors))).toEqual([{ a: 'Fill in a', b: 'Fill in b' }])
    expect(focusedName()).not.toBe('b')
    // What is scrolled into view is an element around the input, so the input is looked up inside
    // it.
    expect((scrolled.mock.contexts.at(-1) as Element).querySelector('input')?.name).toBe('b')
  })

  it('moves the page to what the server refuses, unless another field is in use by then', async () => {
    const form = draw(twoFields)
    const scrolled = vi.spyOn(HTMLElement.prototype, 'scrollIntoView')
    // The refused value equals what is typed into "b" below; otherwise the refusal would not
    // concern the current value.
    const refuse = (message: string) => form.setProps({ customErrors: { b: [{ value: 'b', message }] } })
    await form.get('[name=a]').setValue('aa')
    await form.get('[name=b]').setValue('b')
    // Before a submit the page stays where it is, even though the refusal matches.
    await refuse('Not asked yet')
    expect(scrolled).not.toHaveBeenCalled()
    await form.get('button').trigger('click')
    // Scrolling caused by the submit itself is forgotten, so that the last count covers refusals
    // only.
    scrolled.mockClear()
    await refuse('Taken')
    expect((scrolled.mock.contexts.at(-1) as Element).querySelector('input')?.name).toBe('b')
    form.get<HTMLInputElement>('[name=a]').element.focus()
    await refuse('Taken again')
    // The one call is from the first refusal; the second finds "a" in use and leaves the page
    // alone.
    expect(scrolled).toHaveBeenCalledOnce()
  })

  it('is no link to a script', () => {
    standInPhone()
    const form = draw({ submitButton: { tag: Tag.A, href: 'javascript:alert(1)' } })
    // The anchor is still drawn, or the lookup would throw, but it carries no address.
    expect(form.get('a').attributes('href')).toBeUndefined()
  })
})

describe('a fault that no field can show', () => {
  const told = () => useDialogsStore().currentDialog?.dialog.confirmMessage

  // "b" is required, but the customer has no input for it, so its message needs another place than
  // the line under a field.
  it.each([
    { missing: 'is not drawn', more: {} },
    { missing: 'has a widget that nobody draws', more: { b: { widget: 'Unheard' } } },
  ])('is told after a submit, for which the button is there, when what is missing $missing', async ({ more }) => {
    const form = draw({ fields: { a: {}, ...more } })
    await form.get('input').setValue('xy')
    // The trigger does nothing on a disabled button, so a dialog also proves that the missing "b"
    // did not disable it.
    await form.get('button').trigger('click')
    expect(told()).toBe('b: Fill in b')
  })

  // The first three rows have no field that could show the message, and the dialog gets it with
  // its angle brackets escaped. In the last row "b" is drawn and shows the error itself, so no
  // dialog opens.
  it.each([
    { field: 'b', entry: { widget: 'Hidden', default: 'x' }, message: 'No &lt;such&gt; card' },
    { field: 'b', entry: { widget: 'PhoneDisabledInput', default: 'x' }, message: 'No &lt;such&gt; card' },
    { field: 'c', entry: {}, message: 'No &lt;such&gt; card' },
    { field: 'b', entry: { default: 'x' }, message: undefined },
  ])('is told when the server has refused $field of $entry: $message', async ({ field, entry, message }) => {
    const form = draw({ fields: { a: {}, b: entry } })
    await form.setProps({ customErrors: { [field]: [{ value: 'x', message: 'No <such> card' }] } })
    expect(told()).toBe(message)
  })
})

// The three positions are the untouched default, on and off. The text "false" counts as an answer,
// so the required rule is met at once, and a tap's boolean is turned into the type of the schema:
// true becomes "true" for a string.
it.each([
  { type: 'boolean', positions: [false, true, false] },
  { type: 'string', positions: ['false', 'true', 'false'] },
])('takes both positions of a required switch that begins with a text, as a $type', ({ type, positions }) => {
  const switchSchema = { required: ['a'], properties: { a: { type } } }
  const form = drawBareForm(switchSchema, { fields: { a: { widget: 'Switch', default: 'false' } } })
  const found = [undefined, true, false].map((tapped) => {
    if (tapped !== undefined) form.type('a', tapped)
    const { formData, errors } = form.submit()
    // A refusal gets a word of its own, so it can't be mistaken for the position "off".
    return errors ? 'refused' : formData['a']
  })
  expect(found).toEqual(positions)
})

describe('while a request is under way', () => {
  it('Enter sends nothing more, but the screen itself may', async () => {
    const form = draw({ ...twoFields, submitButton: null })
    expect(form.find('button').exists()).toBe(false)
    // Without a button the submit event stands for Enter.
    await form.trigger('submit')
    await form.setProps({ isPending: true })
    await form.trigger('submit')
    expect(form.emitted('submit')).toHaveLength(1)
    // The exposed method is not held back by the pending state, unlike the event above.
    form.vm.submit()
    expect(form.emitted('submit')).toHaveLength(2)
  })

  it.each([true, false])("the mask covers the form's dialog whole (pending from the start: %s)", async (isPending) => {
    // Dialogs can be nested, and the mask must go to the outermost one although the form sits in
    // the inner.
    document.body.innerHTML = '<div role="dialog" id="outer"><div role="dialog" id="inner"></div></div>'
    const form = mount(VForm, { props: { schema, uiSchema: twoFields, isPending }, attachTo: '#inner' })
    await form.setProps({ isPending: true })
    expect([...document.querySelectorAll('.form__mask')].map((mask) => mask.parentElement?.id)).toEqual(['outer'])
    await form.setProps({ isPending: false })
    expect(document.querySelector('.form__mask')).toBeNull()
  })
})

describe('widgets', () => {
  const onMount = (field: string) => ({ type: FormFocusType.OnMount, field })

  // "CardNumber" has neither a widget nor a slot and draws nothing, which leaves one input. The
  // slot has to pass on the ref, since the form focuses the widget through it.
  it('come from a slot for names that the form does not know, and can be focused there', async () => {
    const fields = { a: { widget: 'CardNumber' }, b: { widget: 'BonusCode' } }
    const BonusCode = ({ props, events, ref }: FormWidgetSlotProps) =>
      h(FormText, { ...props, ref, onInput: events.input })
    const form = draw({ fields, focus: onMount('b') }, {}, { BonusCode })
    await flushPromises()
    expect(form.findAll('input')).toHaveLength(1)
    expect(focusedName()).toBe('b')
    await form.get('input').setValue('START')
    expect(form.emitted('input')).toMatchObject([[{ formData: { b: 'START' }, field: 'b' }]])
  })

  it('take the focus when they have been loaded', async () => {
    draw({ fields: { a: {}, b: { widget: 'PieTimerInput' } }, focus: onMount('b') })
    // The widget is not there right after mounting, so the focus is polled for, up to ten seconds.
    await vi.waitFor(() => expect(focusedName()).toBe('b'), 10_000)
  })

  it('leave the focus to a field that the customer has chosen meanwhile', async () => {
    // The slot draws nothing, so the wish to focus "b" stays open until the new schema gives it an
    // input. By then "a" is in use and keeps the focus.
    const form = draw({ fields: { a: {}, b: { widget: 'Late' } }, focus: onMount('b') }, {}, { Late: () => null })
    form.get('input').element.focus()
    await form.setProps({ uiSchema: twoFields })
    await flushPromises()
    expect(focusedName()).toBe('a')
  })

  // A plain input hands over the event object where a value is expected; the form must drop it and
  // emit nothing.
  it('cannot store a native event that they let through', () => {
    const Leaky = ({ events }: FormWidgetSlotProps) => h('input', { onInput: events.input })
    const form = draw({ fields: { a: { widget: 'Leaky' } } }, {}, { Leaky })
    form.get('input').element.dispatchEvent(new Event('input'))
    expect(form.emitted('input')).toBeUndefined()
  })

  it('for files are created anew by a reset, others are not', async () => {
    const { form } = drawBareForm(schema, { fields: { a: {}, b: { widget: 'FileMultiple' } } })
    const drawn = () => form.findAll('.form__control span').map(({ element }) => element)
    const before = drawn()
    form.vm.reset()
    await nextTick()
    // Elements are compared by identity: the text field is the same node after the reset, the file
    // field a new one.
    expect(drawn().map((element) => before.includes(element))).toEqual([true, false])
  })

  it('are redrawn only for their own key, also under a UI schema that is built anew', async () => {
    const redrawn = new Set<string | undefined>()
    const names = Array.from({ length: 20 }, (_, index) => `field${index}`)
    // Each call gives equal content in new objects, so a comparison by reference would redraw all
    // twenty fields.
    const build = () => ({
      fields: Object.fromEntries(names.map((name) => [name, { options: { placeholder: name } }])),
    })
    // A regular function, because Vue binds the component instance to "this".
    function updated(this: ComponentPublicInstance<{ name?: string }>) {
      redrawn.add(this.$props.name)
    }
    const form = mount(VForm, {
      props: { schema: { properties: Object.fromEntries(names.map((name) => [name, {}])) }, uiSchema: build() },
      global: { mixins: [{ updated }] },
    })
    await form.get('[name=field7]').setValue('x')
    await form.setProps({ uiSchema: build() })
    // Components without a name property also report their updates, as undefined, and don't matter
    // here.
    redrawn.delete(undefined)
    expect([...redrawn]).toEqual(['field7'])
  })
})
