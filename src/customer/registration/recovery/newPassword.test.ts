import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { CLEAR_PASSWORD_KEY } from '@/core/app/stores/session'
import { onPage } from '@/core/app/testing/onPage'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import type { FormOutput } from '@/forms/engine/schema'
import { expect, it } from 'vitest'
import { useRestorePasswordModule } from './restorePassword.module'
import { useNewPasswordForm } from './useNewPasswordForm'

const current = useBackendInTests()
const output: FormOutput = { formData: { pwd: 'Fresh-5678' }, errors: null, customErrors: null, field: '' }
const refusal = (errorCode: string) => ({
  errors: [{ extensions: { errorCode, message: 'No', classification: 'DataFetchingException' } }],
})

/** As a customer who has come by the link of a letter. */
function openForm() {
  const { mutations } = useRestorePasswordModule()
  mutations.setWillVerifiedEmail('a@example.test')
  mutations.setWillVerifiedUid('token')
  mutations.setVerifiedEmail('a@example.test')
  mutations.setVerifiedUid('token')
  return onPage(useNewPasswordForm, {}).used
}

it.each([
  { first: 'a lost answer', mishap: { kind: 'lost' }, isMaybeSaved: true },
  { first: 'a breakdown', mishap: { kind: 'answer', answer: refusal('TECH') }, isMaybeSaved: true },
  { first: 'a refusal', mishap: { kind: 'answer', answer: refusal('WEAK_PASSWORD') }, isMaybeSaved: false },
] as const)(
  'may hold after $first, so a used link leads to the login: $isMaybeSaved',
  async ({ mishap, isMaybeSaved }) => {
    const { mishaps } = current.server.backend
    const operation = 'doRestorePasswordByEmail'
    const form = openForm()
    mishaps.add({ ...mishap, operation })
    await expect(form.submit(output)).rejects.toThrow(Error)
    expect(localStorage.getItem(CLEAR_PASSWORD_KEY)).toBe(isMaybeSaved ? 'true' : null)

    mishaps.clear()
    mishaps.add({ kind: 'answer', operation, answer: refusal('LINK_USED') })
    const [second] = await Promise.allSettled([form.submit(output)])
    expect(second.status).toBe(isMaybeSaved ? 'fulfilled' : 'rejected')
    expect(Boolean(useDialogsStore().currentDialog)).toBe(isMaybeSaved)
  },
)
