/*
 * Asks a customer whose stored e-mail address does not look like one for a proper address, and
 * saves it. The query answers with a one-field form or an empty one; the mutation checks the
 * address, answers with the same form and an error if it is malformed, and throws if it belongs to
 * another customer. Both judge by one pattern, so an address that the mutation accepts also ends
 * the asking.
 */
import type { UpdateIncompleteFieldsRequest } from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'

const emailPattern = /^[^@\s]+@[^@\s]+\.[^@\s]+$/

// Who has registered with a phone number alone still owes an e-mail address.
export default {
  queries: {
    // Also asked by a customer who restores a forgotten PIN and is not logged in yet.
    'registration.getIncompleteRegistrationFields': ({ session: { customer }, say }: Call) =>
      say(customer && !emailPattern.test(customer.email) ? emailForm() : formOf([])),
  },
  mutations: {
    'registration.updateIncompleteRegistrationFields': (call: Call<UpdateIncompleteFieldsRequest>) => {
      const { customer, input, world, say } = call
      const email = input.formParams.find(({ key }) => key === 'EMAIL')?.value
      // A missing entry, a value that is not text and a malformed address all end in the form with
      // its error, not in a refusal.
      if (typeof email !== 'string' || !emailPattern.test(email)) {
        const form = emailForm({ ru: 'Проверьте адрес', en: 'Check the address' })
        return say({ result: 'OK', registrationForm: { ...form, ...formState(true) } })
      }
      // A free address falls back to the customer, and so does the customer's own, which may
      // therefore be sent again; only an owner who is somebody else differs.
      if ((world.customers.findByName(email) ?? customer) !== customer) {
        throw new Refusal('DUPLICATE_EMAIL', { ru: 'Этот адрес уже занят', en: 'This address is taken' })
      }
      customer.email = email
      // An empty form tells the client that nothing is owed any more.
      return { result: 'OK', registrationForm: { ...formOf([]), ...formState(false) } }
    },
  },
} satisfies Area

function emailForm(error: object | null = null) {
  const field = {
    id: 'EMAIL',
    widget: 'Email',
    title: { ru: 'Электронная почта', en: 'Email' },
    defaultValue: '',
    hintMessage: '',
    hidden: false,
    disabled: false,
    isFrontOnly: false,
    labels: [],
    options: [],
    error,
  }
  return formOf([field])
}

/**
 * Each field given is required and must be a string; with no fields the schema accepts any object.
 * The order and the schema both derive from the ids, so they cannot drift apart.
 */
function formOf(fields: readonly { id: string }[]) {
  const order = fields.map(({ id }) => id)
  const properties = Object.fromEntries(order.map((id) => [id, { type: 'string' }]))
  return {
    schemaId: 'completion-1',
    formValidationSchema: JSON.stringify({ type: 'object', required: order, properties }),
    uiFormSchema: { order, fields },
  }
}

function formState(hasFieldsErrors: boolean) {
  return {
    hasFieldsErrors,
    validated: true,
    formName: 'completion',
    trigger: null,
    formError: null,
    formErrorCaption: null,
    formSuccess: null,
    formStep: null,
    duplicateUser: null,
    affiliateId: null,
    stage: null,
    priority: null,
    failsCount: null,
  }
}
