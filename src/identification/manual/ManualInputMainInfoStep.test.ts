/*
 * Mounts the step on the real stores and confirms two dialogs in a row, expecting the last name
 * field to hold the focus after each. The second round matters because setting a Vue ref to true
 * when it already is true triggers nothing.
 */
import { mount } from '@vue/test-utils'
import { expect, it, onTestFinished, vi } from 'vitest'
import { nextTick } from 'vue'
import { useIdentificationStateStore } from '../state/identificationState.store'
import { useIdentificationManualInputStore } from './identificationManualInput.store'
import ManualInputMainInfoStep from './ManualInputMainInfoStep.vue'

it('puts the focus into the form after each dialog that asks for more', async () => {
  // onModalConfirm also reloads the identification state, which would otherwise run the real
  // initState.
  vi.spyOn(useIdentificationStateStore(), 'initState').mockResolvedValue()
  const stubs = { IdentificationTerms: true, OtherMethods: true }
  // An element takes the focus only while it is attached to the document.
  const step = mount(ManualInputMainInfoStep, { global: { stubs }, attachTo: document.body })
  onTestFinished(() => step.unmount())
  for (const dialog of ['birth date', 'INN']) {
    step.get('input').element.blur()
    useIdentificationManualInputStore().onModalConfirm()
    await nextTick()
    expect({ dialog, field: document.activeElement?.getAttribute('name') }).toEqual({ dialog, field: 'lastName' })
  }
})
