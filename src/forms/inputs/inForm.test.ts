/*
 * Puts the widgets into whole forms, built from a schema and a UI schema, to check what a widget
 * alone cannot show: that the form finds it, joins its values and hands errors back to the right
 * place. `draw` mounts such a form and returns it once it has settled, with `lastOutput` to read
 * the newest output of an event.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import type { FormSchema } from '@/core/utils/form'
import { FormWidget, type FormOutput, type FormUiSchema } from '../engine/schema'
import { loadFormTexts } from '../engine/testing/drawForm'
import VForm from '../engine/VForm.vue'
import { formWidgets } from '../engine/widgets'
import { defaultFileTypes } from '../core/values/file'

beforeEach(loadFormTexts)

async function draw(schema: FormSchema, uiSchema: FormUiSchema) {
  const form = mount(VForm, { props: { schema, uiSchema } })
  // Waits for modules that are imported on demand, and then for the promises that follow; before
  // that a widget may not be drawn yet.
  await vi.dynamicImportSettled()
  await flushPromises()
  return { form, lastOutput: (event: string) => form.emitted<[FormOutput]>(event)!.at(-1)![0] }
}

// A captcha draws nothing until it is asked for.
it.each([...formWidgets.keys()].filter((widget) => widget !== 'Captcha'))(
  'a form finds and draws the widget %s',
  async (widget) => {
    // The field has an empty schema and no options, so a widget must be able to draw without
    // either.
    const { form } = await draw({ properties: { a: {} } }, { fields: { a: { widget } } })
    expect(form.find('input, select, textarea, .dropdown-wrapper').exists()).toBe(true)
  },
)

it('a phone field that began without a prefix gives its form a whole number', async () => {
  const phone = { type: 'object', required: ['prefix', 'suffix'], properties: { prefix: {}, suffix: {} } }
  const fields = { phone: { widget: FormWidget.PhoneCountriesSelectorInput } }
  const { form, lastOutput } = await draw({ required: ['phone'], properties: { phone } }, { fields })
  // The leading 8 is a way to dial within the country: the form must get prefix 7 and the other
  // ten digits as the suffix. Both parts are required, so `errors` is null only if both arrive.
  await form.get('input').setValue('8 912 345-67-89')
  expect(lastOutput('input')).toMatchObject({
    errors: null,
    formData: { phone: { prefix: '7', suffix: '9123456789' } },
  })
})

it('the error of a file moves up with it when an earlier one is removed', async () => {
  const fields = { files: { widget: FormWidget.FileDragAndDrop, options: { fileTypes: defaultFileTypes } } }
  const { form, lastOutput } = await draw({ properties: { files: { type: 'array' } } }, { fields })
  const marked = () => form.findAll('.file-tile').map((tile) => tile.classes('file-tile--error'))
  const files = ['a.pdf', 'b.pdf', 'c.zip'].map((name) => new File([], name))
  await form.get('.file-drag-and-drop-input').trigger('drop', { dataTransfer: { files } })
  await flushPromises()
  // Of the three, only c.zip is not among the default file types.
  expect(marked()).toEqual([false, false, true])

  // `get` takes the first match, so a.pdf is the one removed.
  await form.get('.file-tile__delete').trigger('click')
  const dialogs = useDialogsStore()
  dialogs.callAction(dialogs.currentDialog!.dialog.id, DialogAction.CONFIRM)
  await flushPromises()
  // The error stood at position 2 and now stands at 1, still with c.zip.
  expect(marked()).toEqual([false, true])
  expect(lastOutput('change').formData).toMatchObject({ files: [{ name: 'b.pdf' }, { name: 'c.zip' }] })
})
