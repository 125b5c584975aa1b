/*
 * Drives the submit handler of the password form inside an opened page, against the test server.
 * The two cases cover what may happen during a change: the page is left before the answer, or the
 * session ends while the success dialog is open.
 */
import { useAuthStore } from '@/core/app/stores/session'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { noop } from '@/core/async'
import { useCasAuthStore } from '@/customer/session'
import { expect, it, vi } from 'vitest'
import { useProfileInTests } from '../testing/profileForTests'
import { usePasswordChange } from './usePasswordChange'

const { server, settle, openPage } = useProfileInTests()
const output = {
  formData: { oldPassword: 'Pass-1234', newPassword: 'New pass&1' },
  errors: null,
  customErrors: null,
  field: '',
}

it('sends two quick submits once, and forgets the saved logins without a dialog when the page is left', async () => {
  const customer = await server.logIn('1000001')
  const forget = vi.spyOn(useCasAuthStore(), 'deleteSavedLogins')
  const { page: submit, leave } = openPage(() => usePasswordChange(noop))
  // The second call arrives while the first is still sending and is dropped. Leaving before the
  // answer has settled is what makes the success dialog needless.
  void submit(output)
  void submit(output)
  leave()
  await settle()

  expect(customer.password).toBe('New pass&1')
  expect(forget).toHaveBeenCalledExactlyOnceWith({ username: '1000001' })
  expect(useDialogsStore().currentDialog).toBeFalsy()
})

it('leaves the page to the end of the session, which takes the news along', async () => {
  await server.logIn('1000001')
  const { page: submit, router } = openPage(() => usePasswordChange(noop))
  const back = vi.spyOn(router, 'back')
  // Kept as a promise, since the handler ends only when its dialog has gone; awaiting it here
  // would block the test.
  const change = submit(output)
  await settle()
  expect(useDialogsStore().currentDialog).toBeDefined()
  useAuthStore().setLoggedIn(false)
  await change
  expect(back).not.toHaveBeenCalled()
})
