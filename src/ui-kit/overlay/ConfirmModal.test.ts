/*
 * Mounts the confirm dialog and checks both of its sides: the props that it hands to the modal
 * frame, and the answers that it emits for its buttons. The first test compares only the frame's
 * props named in a row. The second taps buttons by their label, before and after the dialog's
 * description is replaced.
 */
import { resetEventsBus } from '@/core/bus'
import { DialogAction } from '@/core/app/ui-state/dialogs'
import { mount } from '@vue/test-utils'
import { afterEach, describe, expect, it } from 'vitest'
import { type ComponentInstance } from 'vue'
import type { ConfirmDialog } from './ConfirmDialog'
import ConfirmModal from './ConfirmModal.vue'
import DefaultModal from './DefaultModal.vue'
import type { DefaultModalProps } from './ModalWindowProps'

afterEach(resetEventsBus)

const attachTo = document.body

describe('a confirm dialog', () => {
  type Props = ComponentInstance<typeof ConfirmModal>['$props']
  const openDialog = (modal: ConfirmDialog, props: Partial<Props> = {}) =>
    mount(ConfirmModal, { props: { modal, ...props }, attachTo })

  // The icon size is 60 by default and 80 at full height, but a given size wins. An alert hides
  // the top bar unless there is text for it. The background from the component's own props beats
  // the one in the description, except when it is empty.
  it.each<{ given: ConfirmDialog; props?: Partial<Props>; frame: DefaultModalProps }>([
    { given: {}, frame: { iconSize: 'size-60', isCloseAllowed: true, isCentered: true, isTopBarHidden: false } },
    { given: { fullHeight: true }, frame: { iconSize: 'size-80', isFullHeight: true } },
    { given: { fullHeight: true, iconSize: 'size-24' }, frame: { iconSize: 'size-24' } },
    { given: { title: 'a', confirmMessage: 'b' }, frame: { header: 'a', content: 'b' } },
    { given: {}, props: { isAlert: true }, frame: { isTopBarHidden: true } },
    { given: { topBarText: 'a' }, props: { isAlert: true }, frame: { isTopBarHidden: false } },
    { given: { customBackground: 'red' }, props: { customBackground: '' }, frame: { customBackground: 'red' } },
    { given: { customBackground: 'red' }, props: { customBackground: 'blue' }, frame: { customBackground: 'blue' } },
  ])('with $given and $props is framed by $frame', ({ given, props, frame }) => {
    expect(openDialog(given, props).getComponent(DefaultModal).props()).toMatchObject(frame)
  })

  it('answers with the action that its button has at that moment', async () => {
    const { CONFIRM, MODAL_CLOSE } = DialogAction
    // The first button has no action, so its tap must emit nothing: three taps give two answers.
    const dialog = openDialog({ buttons: [{ label: 'Позже' }, { label: 'Да', action: CONFIRM }] })
    const tap = (label: string) =>
      dialog
        .findAll('button')
        .find((button) => button.text() === label)!
        .trigger('click')
    await tap('Позже')
    await tap('Да')
    // Replaces the second button while the dialog is open; an action remembered from the first
    // drawing would answer CONFIRM again.
    await dialog.setProps({ modal: { buttons: [{ label: 'Позже' }, { label: 'Нет', action: MODAL_CLOSE }] } })
    await tap('Нет')
    expect(dialog.emitted('button-click')).toEqual([[{ action: CONFIRM }], [{ action: MODAL_CLOSE }]])
  })
})
