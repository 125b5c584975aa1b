/*
 * Checks that the success dialog leads back only when the customer has answered it. Both cases log
 * in and open the dialog, then end it by its close action or by ending the session.
 */
import { useAuthStore } from '@/core/app/stores/session'
import { onPage } from '@/core/app/testing/onPage'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import { useSendingOutcome } from './useSendingOutcome'

it.each([
  {
    end: 'an answer',
    close: () => {
      const dialogs = useDialogsStore()
      dialogs.callAction(dialogs.currentDialog!.dialog.id, DialogAction.MODAL_CLOSE)
    },
    isLeft: true,
  },
  { end: 'the end of the session', close: () => useAuthStore().setLoggedIn(false), isLeft: false },
])('leaves the page ($isLeft) after $end', async ({ close, isLeft }) => {
  useAuthStore().setLoggedIn(true)
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component: {} }] })
  const back = vi.spyOn(router, 'back').mockReturnValue()
  onPage(() => void useSendingOutcome().tellSent({ title: 'Sent' }), router)
  close()
  // tellSent goes on only after the dialog's promise has settled, so the calls of back are counted
  // once the queue has drained.
  await flushPromises()
  expect(back.mock.calls).toHaveLength(isLeft ? 1 : 0)
})
