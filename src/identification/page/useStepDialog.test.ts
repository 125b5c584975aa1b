import { useAuthStore } from '@/core/app/stores/session'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { useStepDialog } from './useStepDialog'

it.each([
  { end: 'the customer', close: () => useDialogsStore().callAction('step', DialogAction.MODAL_CLOSE), goesOn: true },
  { end: 'the end of the session', close: () => useAuthStore().setLoggedIn(false), goesOn: false },
])('lets the step go on ($goesOn) when $end has closed what it told', async ({ close, goesOn }) => {
  useAuthStore().setLoggedIn(true)
  let telling!: Promise<boolean>
  const setup = () => {
    telling = useStepDialog('step').tell({ message: 'Try again' })
    return () => null
  }
  mount({ setup })
  close()
  expect(await telling).toBe(goesOn)
})
