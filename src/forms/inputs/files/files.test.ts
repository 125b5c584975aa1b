/*
 * Drives the file widgets as a customer does: picks, drops and removes files, and answers the
 * dialog that asks first. `pick` puts a ready answer in place of the phone's chooser, and
 * `answerDialog` acts on the dialog now open in the store. `changesOf` turns the emitted changes
 * into short lines, whose order the tests compare as well.
 */
import { flushPromises, mount, type DOMWrapper } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import * as phone from '@/device/phone'
import { payloadsOf } from '../testing/widgetEvents'
import FormFileDragAndDropInput from './FormFileDragAndDropInput.vue'
import FormFileMultipleInput from './FormFileMultipleInput.vue'
import FormFileSingleInput from './FormFileSingleInput.vue'
import FormPhotoInput from './FormPhotoInput.vue'

/** Taps a row and picks a file in the phone's chooser; null cancels. */
async function pick(row: Pick<DOMWrapper<Element>, 'trigger'> | undefined, name: string | null) {
  // Scripts cannot construct a FileList, so an array takes its place.
  const files = name === null ? null : ([new File([], name)] as unknown as FileList)
  vi.spyOn(phone, 'getFileList').mockResolvedValue(files)
  await row?.trigger('click')
  // The chooser answers through a promise, so the change comes only after the click itself is
  // done.
  await flushPromises()
}

async function answerDialog(action: DialogAction) {
  const dialogs = useDialogsStore()
  dialogs.callAction(dialogs.currentDialog!.dialog.id, action)
  await flushPromises()
}

/**
 * A change without a file reads "none", which makes a removal visible: "scan none".
 */
const changesOf = (widget: Parameters<typeof payloadsOf>[0]) =>
  payloadsOf(widget, 'change').map(({ name, value }) => `${name} ${(value as File | undefined)?.name ?? 'none'}`)

it('reports a new file and its removal, but neither a cancelled chooser nor the same name', async () => {
  const widget = mount(FormFileSingleInput, { props: { name: 'scan', options: { placeholder: 'Choose' } } })
  // Three picks make one change: a.pdf is new, null cancels, and the second a.pdf has the name
  // that the field already shows.
  for (const name of ['a.pdf', null, 'a.pdf']) await pick(widget.get('input'), name)
  expect(widget.get('.file-input-label').text()).toBe('a.pdf')
  await widget.get('button').trigger('click')
  expect(widget.get('.file-input-label').text()).toBe('Choose')
  // Once the file is removed, the same name is news again.
  await pick(widget.get('input'), 'a.pdf')
  expect(changesOf(widget)).toEqual(['scan a.pdf', 'scan none', 'scan a.pdf'])
})

it('asks before it removes a file of a list, and leaves the form no gap', async () => {
  const widget = mount(FormFileMultipleInput, { props: { name: 'files', options: { max: 3 } } })
  const rows = () => widget.findAll('input')
  // The last row is the one that adds, so each pick appends. The rows are looked up afresh,
  // because every pick redraws them.
  for (const name of ['a.pdf', 'b.pdf', 'c.pdf']) await pick(rows().at(-1), name)
  // With three files the maximum is reached, and the adding row is gone.
  expect(widget.find('[name=addFile]').exists()).toBe(false)
  // A pick at a row that holds a file replaces that file at its own position.
  await pick(rows()[0], 'x.pdf')

  await widget.get('button').trigger('click')
  // Closing the dialog means no: the four changes below all come from the picks.
  await answerDialog(DialogAction.MODAL_CLOSE)
  expect(changesOf(widget)).toEqual(['files/0 a.pdf', 'files/1 b.pdf', 'files/2 c.pdf', 'files/0 x.pdf'])

  await widget.get('button').trigger('click')
  await answerDialog(DialogAction.CONFIRM)
  // This row has held x.pdf, which must not come back.
  await pick(rows()[0], null)
  // Before the removal the list is x, b, c. Position 2 is emptied first, then c.pdf moves to 1 and
  // b.pdf to 0, so the form's list has no hole at any step.
  expect(changesOf(widget).slice(4)).toEqual(['files/2 none', 'files/1 c.pdf', 'files/0 b.pdf'])
  expect(rows().map((row) => row.attributes('name'))).toEqual(['b.pdf', 'c.pdf', 'addFile'])
})

it("shows the field's error at the row that adds, and each file's at its own", async () => {
  const widget = mount(FormFileMultipleInput, { props: { name: 'files', options: {}, error: 'required' } })
  const errors = () => widget.findAll('[data-test-el="control-hint"]').map((line) => line.text())
  // A single text belongs to the whole field, and an empty list has just the adding row to show
  // it.
  expect(errors()).toEqual(['required'])
  for (const name of ['a.pdf', 'b.zip']) await pick(widget.get('[name=addFile]'), name)
  // A list of errors goes by position: none for a.pdf, one for b.zip. The adding row, third here,
  // then has none.
  await widget.setProps({ error: ['', 'wrong kind'] })
  expect(errors()).toEqual(['', 'wrong kind', ''])
})

it.each([
  { disabled: false, changes: ['files/0 a.pdf', 'files/1 b.zip'] },
  { disabled: true, changes: [] },
])('takes dropped files unless it is disabled: $disabled', async ({ disabled, changes }) => {
  const widget = mount(FormFileDragAndDropInput, { props: { name: 'files', options: {}, disabled } })
  const frame = widget.get('.file-drag-and-drop-input')
  await frame.trigger('dragenter')
  // A disabled frame does not light up, as it will not take the drop.
  expect(frame.classes('file-drag-and-drop-input--drag')).toBe(!disabled)
  await frame.trigger('drop', { dataTransfer: { files: [new File([], 'a.pdf'), new File([], 'b.zip')] } })
  await flushPromises()
  expect(frame.classes('file-drag-and-drop-input--drag')).toBe(false)
  expect(changesOf(widget)).toEqual(changes)
})

it('marks the tile of a wrong file, and says under the frame what is wrong', async () => {
  const widget = mount(FormFileDragAndDropInput, { props: { name: 'files', options: {}, error: 'required' } })
  expect(widget.get('[data-test-el="control-hint"]').text()).toBe('required')
  await widget
    .get('.file-drag-and-drop-input')
    .trigger('drop', { dataTransfer: { files: [new File([], 'a.pdf'), new File([], 'b.zip')] } })
  await flushPromises()
  // The first entry is undefined, so the first tile stays unmarked, and the line under the frame
  // shows the error of the second.
  await widget.setProps({ error: [undefined, 'wrong kind: b.zip'] })
  expect(widget.findAll('.file-tile').map((tile) => tile.classes('file-tile--error'))).toEqual([false, true])
  expect(widget.get('[data-test-el="control-hint"]').text()).toBe('wrong kind: b.zip')
})

it('leaves the tap on a photo to a screen that asks for it, and does without an unknown picture', async () => {
  const onPlaceholderClick = vi.fn()
  const options = { onPlaceholderClick, placeholder: { imageSrc: 'unknown.png' } }
  const widget = mount(FormPhotoInput, { props: { name: 'photo', options } })
  await widget.get('.photo-input__label').trigger('click')
  expect(onPlaceholderClick).toHaveBeenCalledOnce()
  // A label would pass the tap on to its input, besides the screen's own handler.
  expect(widget.find('label').exists()).toBe(false)
  expect(widget.find('img').exists()).toBe(false)
})
