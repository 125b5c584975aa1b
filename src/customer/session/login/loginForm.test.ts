/*
 * Runs the login form on a test page against the test backend and checks what reaches the login
 * store and what `read` hands over for signing in. One test lets the saved logins arrive after the
 * form is open, the other follows typed text through validation to the output.
 */
import { LoginType } from '@/api'
import { useRootStore } from '@/core/app/stores/root'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { onPage } from '@/core/app/testing/onPage'
import { Deferred } from '@/core/async'
import { drawBareForm } from '@/forms/engine/testing/drawForm'
import { expect, it, vi } from 'vitest'
import { singleSignOn } from '../../../../backend/entrance/singleSignOn'
import { useUserStore } from '../user/user.store'
import { useCasAuthStore } from './casAuth.store'
import { useLoginStore } from './login.store'
import { useLoginForm } from './useLoginForm'

const current = useBackendInTests()

it.each([
  { form: 'an untouched form', typed: undefined, login: '1000001', isMasked: true },
  { form: 'no form that is being filled in', typed: '10', login: '10', isMasked: false },
])('waits for no single sign-on server, whose saved login joins $form', async ({ typed, login, isMasked }) => {
  singleSignOn(current.server.backend.world).isOn = true
  useUserStore()
  await Promise.all([useSiteConfigStore().updateSiteConfigSettings(), useRootStore().fetchData()])
  const sso = useCasAuthStore()
  // Leaves a saved login on the server, which the form can find later.
  await sso.loginCas({ username: '1000001', password: 'Pass-1234' })
  const answered = new Deferred()
  // The real method is taken out before the spy replaces it, otherwise the mock would call itself.
  const { getSavedLogins } = sso
  vi.spyOn(sso, 'getSavedLogins').mockImplementation(() => answered.promise.then(getSavedLogins))

  const { used: form } = onPage(useLoginForm)
  // The list is still held back here, so this would hang if `open` waited for it.
  await form.open()
  expect(form.isFormReady.value).toBe(true)
  if (typed) {
    form.changeTab(LoginType.ACCOUNT)
    form.takeEdit({ field: 'login', formData: { login: typed }, errors: null, customErrors: null })
  }
  answered.resolve()
  await current.server.settle()
  expect(useLoginStore().currentLogin).toBe(login)
  expect(form.isMasked.value).toBe(isMasked)
})

it('leaves blanks out of an account number, and in a password', () => {
  const { used: form } = onPage(useLoginForm)
  form.changeTab(LoginType.ACCOUNT)
  // The schema requires `captchaAnswer`, so that field is drawn and filled too, or `submit` would
  // report an error.
  const drawn = drawBareForm(useLoginStore().schema, { fields: { login: {}, password: {}, captchaAnswer: {} } })
  // The pattern of the account number allows blanks, and `read` takes them out.
  form.takeEdit(drawn.type('login', '1000 001 '))
  drawn.type('captchaAnswer', 'solved')
  form.takeEdit(drawn.type('password', ' pass word '))
  const output = drawn.submit()
  expect(output.errors).toBeNull()
  expect(form.read(output)).toMatchObject({ username: '1000001', password: ' pass word ' })
})
