/*
 * Checks the completion form and the module that fetches and saves it, against a simulated
 * backend. The first group builds forms from hand-written fields and reads the resulting defaults.
 * The second logs in a customer with a missing e-mail, saves through the module's actions and
 * watches the redirects on the event bus, the stores and the thrown errors.
 */
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { useAuthStore } from '@/core/app/stores/session'
import { RouteName } from '@/core/routing'
import type { ServerFormField } from '@/core/utils/form'
import { RedirectLocation } from '@/core/app/stores/router'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { useAnalytics } from '@/device/services/analytics'
import { describe, expect, it, vi } from 'vitest'
import { useCountryStore } from '../../state/country.store'
import { useCustomerDataStore } from '../../state/customerData.store'
import { endSessionAtAnswer } from '../../state/testing/endSessionAtAnswer'
import { useUserStore } from '../../user/user.store'
import { buildCompletionForm } from './buildCompletionForm'
import { CustomerAction } from './CustomerAction'
import { useRegistrationCompletionModule } from './registrationCompletion.module'

describe('the form', () => {
  // The schema is an empty object, so what the expectations see comes from the UI fields and the
  // country store. GeoIP says RU in these cases.
  const build = (...fields: ServerFormField[]) =>
    buildCompletionForm({ schema: '{}', uiFormSchema: { order: [], fields } }, useCountryStore(), '').uiSchema.fields

  it.each([
    { codes: ['KZ', 'RU'], disabled: false, chosen: 'RU' },
    { codes: ['KZ'], disabled: false, chosen: '-' },
    { codes: ['KZ', 'RU'], disabled: true, chosen: 'KZ' },
    { codes: [], disabled: true, chosen: '-' },
  ])('begins with $chosen of $codes, disabled: $disabled', ({ codes, disabled, chosen }) => {
    // Key and text are the same here, because the choice looks at the keys.
    const labels = codes.map((key) => ({ key, value: key }))
    const fields = build({ id: 'COUNTRY_SELECT', widget: 'SelectWithSearch', disabled, labels })
    expect(fields['COUNTRY_SELECT']?.default).toBe(chosen)
  })

  it('reads the defaults of dates and phones, and checks a new password', () => {
    // ISSUED holds broken JSON on purpose: its default has to become an empty string without
    // spoiling the other fields.
    expect(
      build(
        { id: 'BIRTH_DATE', widget: 'Date', defaultValue: '"1990-02-01"' },
        { id: 'ISSUED', widget: 'Date', defaultValue: '{' },
        { id: 'PHONE_INPUT', widget: 'PhoneCountriesSelectorInput', defaultValue: '+79120000001' },
        { id: 'PASSWORD', widget: 'Password' },
      ),
    ).toMatchObject({
      BIRTH_DATE: { default: '1990-02-01', options: { isBirthday: true, emitFilled: true } },
      ISSUED: { default: '' },
      PHONE_INPUT: { default: { prefix: '7', suffix: '9120000001' }, options: { countryCode: 'RU' } },
      PASSWORD: { widget: 'PasswordValidator' },
    })
  })
})

describe('completing a registration', () => {
  const current = useBackendInTests()

  // Logs in and confirms that the server misses something before a case starts; otherwise a later
  // "no gaps" would prove nothing.
  async function begin() {
    vi.spyOn(useAnalytics(), 'push').mockReturnValue()
    vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
    const redirects: unknown[] = []
    // Collected from before the login on, so an unexpected redirect shows up in the list as well.
    useEventsBus().on(AppBusEvent.REDIRECT, ({ to }) => redirects.push(to))
    const user = useUserStore()
    await current.server.settle()
    await user.auth({ username: '1000006', password: 'Pass-1234' })
    const { state, actions } = useRegistrationCompletionModule()
    const hasGaps = () => actions.fetchIncompleteRegistrationFields({})
    const save = (EMAIL: string, customerAction = CustomerAction.Deposit) =>
      actions.updateIncompleteRegistrationFields({ formData: { EMAIL }, customerAction })
    expect(await hasGaps()).toBe(true)
    return { state, hasGaps, save, redirects }
  }

  it.each([
    { action: CustomerAction.Deposit, to: '/deposits' },
    { action: CustomerAction.CreatePinCode, to: { name: RouteName.HOME } },
  ])('goes on to $to after $action', async ({ action, to }) => {
    const { hasGaps, save, redirects } = await begin()
    // Both cases have a page waiting. The deposit goes there, while the creation of a PIN ignores
    // it and goes home, and in both the waiting page is forgotten.
    RedirectLocation.setRedirectLocation('/deposits')
    await save('new@example.test', action)
    expect(redirects).toEqual([to])
    expect(RedirectLocation.getRedirectLocation()).toBeUndefined()
    // The store has the new address because saving reloads the customer's data before it
    // redirects.
    expect(useCustomerDataStore().email).toBe('new@example.test')
    expect(await hasGaps()).toBe(false)
  })

  it.each([
    { value: 'c1@example.test', message: 'Этот адрес уже занят' },
    { value: 'nothing', message: 'Проверьте адрес' },
  ])('puts the refusal of $value on its field', async (error) => {
    const { save, redirects } = await begin()
    // The error carries the refused value along with the message, under the id of its field.
    await expect(save(error.value)).rejects.toMatchObject({ customErrors: { EMAIL: [error] } })
    expect(redirects).toEqual([])
  })

  it('leaves the form and the way on to the next customer alone when the session ends meanwhile', async () => {
    const { state, hasGaps, save, redirects } = await begin()
    // This text is part of the names of both operations used below, the fetch and the update.
    endSessionAtAnswer('IncompleteRegistrationFields')
    expect(await hasGaps()).toBe(false)
    // Somebody has to be in again, or the save would start without a session that could end.
    useAuthStore().setLoggedIn(true)
    // With this action a save also announces a login on the bus, so the check for a changed
    // customer has to come before that.
    await save('new@example.test', CustomerAction.ForbiddenCountry)
    expect(state.uiFormSchema).toBeNull()
    expect(redirects).toEqual([])
  })

  it('keeps any other failure to itself', async () => {
    vi.spyOn(console, 'error').mockReturnValue()
    const { state, save } = await begin()
    // TECH belongs to no field, so the save resolves and leaves code and message in the state
    // instead of throwing.
    const answer = { errors: [{ extensions: { errorCode: 'TECH', message: 'No' } }] }
    current.server.backend.mishaps.add({ kind: 'answer', operation: 'updateIncompleteRegistrationFields', answer })
    await save('new@example.test')
    expect(state).toMatchObject({ errorCode: 'TECH', errorMessage: 'No' })
  })
})
