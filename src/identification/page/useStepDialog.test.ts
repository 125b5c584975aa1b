/*
 * Checks that a told message resolves to true when the customer closes the dialog, and to false
 * when the session ends while it is open.
 */
import { useAuthStore } from '@/core/app/stores/session'
import { onPage } from '@/core/app/testing/onPage'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { expect, it } from 'vitest'
import { useStepDialog } from './useStepDialog'

it.each([
  { end: 'the customer', close: () => useDialogsStore().callAction('step', DialogAction.MODAL_CLOSE), goesOn: true },
  { end: 'the end of the session', close: () => useAuthStore().setLoggedIn(false), goesOn: false },
])('lets the step go on ($goesOn) when $end has closed what it told', async ({ close, goesOn }) => {
  // The second case needs an open session for its setLoggedIn(false) to end.
  useAuthStore().setLoggedIn(true)
  const { used: telling } = onPage(() => useStepDialog('step').tell({ message: 'Try again' }))
  close()
  expect(await telling).toBe(goesOn)
})
