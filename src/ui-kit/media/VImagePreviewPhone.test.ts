/*
 * Mounts the preview by itself and reads its dialog from the document, first without a name and
 * then with one.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import VImagePreviewPhone from './VImagePreviewPhone.vue'

it('names the picture over the screen, and goes by its cross and by the Escape key', async () => {
  const preview = mount(VImagePreviewPhone, { props: { src: '/a.png' } })
  const dialog = document.querySelector('[role=dialog]')!
  expect(dialog.textContent?.trim()).toBe('...')
  await preview.setProps({ name: '<b>паспорт</b>.png', allowDelete: true })
  expect(dialog.textContent).toContain('<b>паспорт</b>.png')
  const [cross, bin] = dialog.querySelectorAll('button')
  cross!.click()
  bin!.click()
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
  // The component reports but does not remove itself: after the cross has emitted close, Escape
  // can still emit the second one.
  expect([preview.emitted('close')?.length, preview.emitted('delete')?.length]).toEqual([2, 1])
})
