/*
 * Checks how the feedback form ends: with a dialog, silently, or still open with a message. Each
 * test opens the form for a disliked promotion in a mounted page, sends the same feedback and
 * looks at the dialogs that were asked for.
 */
import { PromotionRating } from '@/api'
import { useAuthStore } from '@/core/app/stores/session'
import { onPage } from '@/core/app/testing/onPage'
import { PresetName, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { useCustomerDataStore } from '@/customer/session'
import { expect, it, vi } from 'vitest'
import { useBonusesInTests } from '../../testing/bonusesForTests'
import { useRatingFeedback } from './useRatingFeedback'

const t = useBonusesInTests()
const feedback = { comment: 'Too long', email: 'somebody@zarn.example' }

async function openForm() {
  await t.logIn('1000001')
  const showDialog = vi.spyOn(useDialogsStore(), 'showDialog')
  const { page, used: form } = onPage(() =>
    useRatingFeedback(
      () => ({ actionUrl: 'first-step', actionId: 501 }),
      () => PromotionRating.NEGATIVE,
    ),
  )
  form.isOpen.value = true
  // The presets in the order they were shown; an empty list means that no dialog was opened.
  return { page, form, dialogs: () => showDialog.mock.calls.map(([{ presetName }]) => presetName) }
}

it('tells of a failure although the form was closed while it was sending', async () => {
  const { form, dialogs } = await openForm()
  t.refuse('doSendDuv2Feedback')
  const sending = form.send(feedback)
  // Closing the form does not end the visit, so the warning is still due.
  form.isOpen.value = false
  await sending
  expect(dialogs()).toEqual([PresetName.ALERT_WARNING])
})

it('opens no dialog over the next page', async () => {
  const { page, form, dialogs } = await openForm()
  const sending = form.send(feedback)
  // Unmounting does end it, so even a successful sending stays silent.
  page.unmount()
  await sending
  expect(dialogs()).toEqual([])
})

it('stays open for an address that is taken, and closes with the session', async () => {
  const { form, dialogs } = await openForm()
  // Without a valid address on record the form counts as having an email field. With one, the same
  // refusal would end in the general warning.
  vi.spyOn(useCustomerDataStore(), 'haveValidEmailValue', 'get').mockReturnValue(false)
  t.refuse('doSendDuv2Feedback', 'EMAIL_ALREADY_EXISTS')
  await form.send(feedback)
  expect(form.takenEmail.value).toEqual({ email: feedback.email, message: 'No' })
  expect(form.isOpen.value).toBe(true)
  expect(dialogs()).toEqual([])

  // The end of the session closes the form by itself, with no further sending.
  useAuthStore().setLoggedIn(false)
  await t.settle()
  expect(form.isOpen.value).toBe(false)
})
