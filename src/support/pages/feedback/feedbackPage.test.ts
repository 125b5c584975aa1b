/*
 * Mounts the feedback page with its child components stubbed, opens a success dialog and checks
 * that unmounting the page does not close it.
 */
import { PresetName, useDialogs, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import SupportFeedbackRoutePage from '../route/SupportFeedbackRoutePage.vue'
import { useSupportFeedbackStore } from './supportFeedback.store'

it('leaves the outcome of a payment on the screen that comes while the page is left', () => {
  // Resolves at once, so the test needs no answer for the topics.
  vi.spyOn(useSupportFeedbackStore(), 'fetchTypes').mockResolvedValue()
  const page = mount(SupportFeedbackRoutePage, { shallow: true, global: { mocks: { $t: String } } })
  useDialogs().showDialog({ presetName: PresetName.ALERT_SUCCESS, options: {} })
  page.unmount()
  expect(useDialogsStore().currentDialog).toBeDefined()
})
