/*
 * Checks what a caller learns from a dialog, whether it is answered, closed without an answer, or
 * taken away with its page or the session. Each test asks through a composable mounted on a small
 * page, or through askAnywhere, then acts on the dialogs store as the customer would and awaits
 * the promise.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { useAuthStore } from '@/core/app/stores/session'
import { onPage } from '@/core/app/testing/onPage'
import { askAnywhere, DialogAction, PresetName, useAsk, useConfirm, useDialogsStore } from '.'

const { CONFIRM, SECONDARY_CLICK, MODAL_CLOSE } = DialogAction
const question = { presetName: PresetName.CONFIRM, options: {} }
const shownId = () => useDialogsStore().currentDialog?.dialog.id ?? ''

// callAction runs the resolver that notes the answer. closeDialog only ends the wait, so nothing
// has been noted in the third case.
it.each([
  { what: 'a button', end: () => useDialogsStore().callAction(shownId(), SECONDARY_CLICK), answer: SECONDARY_CLICK },
  { what: 'its cross', end: () => useDialogsStore().callAction(shownId(), MODAL_CLOSE), answer: MODAL_CLOSE },
  { what: 'a link in its text', end: () => useDialogsStore().closeDialog(shownId()), answer: undefined },
])('gives $answer for a dialog that $what has closed', async ({ end, answer }) => {
  const { used: ask } = onPage(useAsk)
  const asking = ask(question)
  end()
  expect(await asking).toBe(answer)
})

it('takes its dialog along with the page, and neither asks nor answers after that', async () => {
  const { used: ask, page } = onPage(useAsk)
  const asking = ask(question)
  page.unmount()
  expect(shownId()).toBe('')
  expect(await asking).toBeUndefined()

  expect(await ask(question)).toBeUndefined()
  expect(shownId()).toBe('')
})

it('has no answer when the page is left by the answer itself', async () => {
  const { used: ask, page } = onPage(useAsk)
  const asking = ask(question)
  // The answer is noted at once, but ask resumes only after the unmount on the next line, finds
  // its page gone and drops CONFIRM.
  useDialogsStore().callAction(shownId(), CONFIRM)
  page.unmount()
  expect(await asking).toBeUndefined()
})

it('asks once for two quick taps, and again for a later one', async () => {
  const { used: confirm } = onPage(useConfirm)
  const taps = [confirm({}), confirm({})]
  useDialogsStore().callAction(shownId(), CONFIRM)
  // The second tap gets false without a dialog of its own, so one CONFIRM leaves the queue empty.
  expect(await Promise.all(taps)).toEqual([true, false])
  expect(shownId()).toBe('')

  void confirm({})
  await flushPromises()
  expect(shownId()).not.toBe('')
})

it('tells the next customer nothing that was meant for the last one', async () => {
  const auth = useAuthStore()
  auth.setLoggedIn(true)
  const asking = askAnywhere(question)
  expect(shownId()).not.toBe('')
  // The store watches the login synchronously, so the dialog has gone by the next line. It counts
  // as personal because the customer was logged in when it was shown.
  auth.setLoggedIn(false)
  expect(shownId()).toBe('')
  expect(await asking).toBeUndefined()
})
