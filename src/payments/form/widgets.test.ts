/*
 * Mounts the payment widgets in a real `VForm` and checks both what the form holds and what its
 * inputs show. Each test starts with a fresh router in memory and the deposit system 'card'
 * loaded; `drawForm` then builds the form from a map of fields to starting values. What a widget
 * has to find at its start, such as a campaign in the address or other cards in the store, must be
 * set before that call. Later changes come through DOM events, the bus or a dialog's answer, and
 * `data()` reads the result.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { assert, beforeEach, expect, it, vi } from 'vitest'
import { h, type Component } from 'vue'
import { createMemoryHistory, createRouter, type Router } from 'vue-router'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import VForm from '@/forms/engine/VForm.vue'
import type { FormWidgetSlotProps } from '@/forms/engine/widgetSlot'
import { paste } from '@/forms/inputs/testing/widgetEvents'
import { useDepositBonusStore } from '../deposit-bonus/depositBonus.store'
import { usePaymentsModule } from '../store/payments.module'
import { useCustomerAtTheTill } from '../testing/customerAtTheTill'
import { paymentsFormWidgets } from './widgets'

const { settle } = useCustomerAtTheTill()
let router: Router

beforeEach(async () => {
  router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component: { render: () => null } }] })
  await router.push('/')
  await usePaymentsModule().actions.loadDepositSystem('card')
})

const widgetNames = {
  amount: 'FastSum',
  card: 'CreditCardSelector',
  bonus: 'DepositBonus',
  number: 'CardNumber',
  expiration: 'CardExpirationDate',
}
type FieldName = keyof typeof widgetNames

/**
 * Joins a widget to the slot as the form engine hands it over: the props pass through as they are,
 * and the four callbacks become listeners. Without `onInput` the form would not learn what was
 * typed.
 */
const slotOf = (widget: Component) => (slot: FormWidgetSlotProps) => {
  const { input, change, focus, blur } = slot.events
  return h(widget, { ...slot.props, onInput: input, onChange: change, onFocus: focus, onBlur: blur })
}

/** A form with these fields, which hold these values from the start. */
async function drawForm(defaults: Partial<Record<FieldName, string>>, onInput = () => {}) {
  // The order of the keys in `defaults` is also the order of the fields.
  const order = Object.keys(defaults) as FieldName[]
  const form = mount(VForm, {
    props: {
      schema: { type: 'object', properties: Object.fromEntries(order.map((name) => [name, { type: 'string' }])) },
      uiSchema: {
        order,
        fields: Object.fromEntries(order.map((name) => [name, { widget: widgetNames[name], default: defaults[name] }])),
      },
      onInput,
    },
    slots: Object.fromEntries(Object.entries(paymentsFormWidgets).map(([name, widget]) => [name, slotOf(widget)])),
    global: { plugins: [router] },
  })
  await flushPromises()
  const field = (name: FieldName) => form.get<HTMLInputElement>(`input[name="${name}"]`)

  async function type(name: FieldName, text: string) {
    await field(name).trigger('focus')
    // Assigning `value` fires no event, so `input` is triggered by hand. The text replaces the old
    // one in one go, not key by key.
    field(name).element.value = text
    await field(name).trigger('input')
    await flushPromises()
  }

  return { form, field, type, data: () => form.vm.getCurrentOutput().formData }
}

const setAmount = (value: number, isBonusChange = false) =>
  useEventsBus().emit(AppBusEvent.UPDATE_FAST_SUM_INPUT, { value, isBonusChange })

it("starts with the system's amount and the first card, but a form built anew keeps the customer's", async () => {
  expect((await drawForm({ amount: '', card: '' })).data()).toEqual({ amount: '1000', card: 'demo-card-1' })
  // No saved card has this token, so the first card takes its place.
  expect((await drawForm({ card: 'deleted' })).data()).toEqual({ card: 'demo-card-1' })

  const kept = { amount: '701', card: 'demo-card-2' }
  const { form, field, data } = await drawForm(kept)
  expect(data()).toEqual(kept)
  expect(field('amount').element.value).toMatch(/^701\s/)
  expect(form.get('.credit-card-radio-selector-item__holder--selected').text()).toContain('5678')
})

it('shows and holds the amount that its form insists on, after a bounded echo', async () => {
  // Answers each input of the form with 300, even the input that 300 itself caused.
  const insist = vi.fn<() => void>(() => setAmount(300))
  const { field, type, data } = await drawForm({ amount: '' }, insist)
  // Drops the calls made while the form was drawn, so that the count below begins with the typing.
  insist.mockClear()
  await type('amount', '3005')
  expect(field('amount').element.value).toBe('300')
  expect(data()).toEqual({ amount: '300' })
  // One call for the typed 3005 and one for the 300 that replaced it. The second answer repeats
  // 300 and changes nothing, which ends the echo.
  expect(insist).toHaveBeenCalledTimes(2)
})

it('lets a bonus only raise the amount, to a whole one', async () => {
  const { data } = await drawForm({ amount: '' })
  // 500 is below the 1000 taken from the system, so as a bonus change it is ignored. The form is
  // read straight after the emit, so an amount has to arrive without a wait.
  setAmount(500, true)
  expect(data()).toEqual({ amount: '1000' })
  setAmount(1999.5, true)
  expect(data()).toEqual({ amount: '2000' })
  // Without the bonus mark the amount may also fall.
  setAmount(500)
  expect(data()).toEqual({ amount: '500' })
})

it("takes the bonus of a link once, and then leaves the customer's choice alone", async () => {
  await router.push('/?campaignId=1913')
  const first = await drawForm({ amount: '200', bonus: '' })
  // The bonus from the address replaces the empty choice and raises the amount from 200 to 1000.
  expect(first.data()).toEqual({ amount: '1000', bonus: '1913' })
  first.form.unmount()

  useDepositBonusStore().setBonusSelection()
  // The test has not left the address with the campaign, yet '-1', the choice of no bonus, stands,
  // and 200 is not raised again.
  expect((await drawForm({ amount: '200', bonus: '-1' })).data()).toEqual({ amount: '200', bonus: '-1' })
})

it('deletes the chosen card after a question, and goes on with one that is left', async () => {
  const { form, data } = await drawForm({ card: 'demo-card-2' })
  await form.get('[aria-label="DUV2_CARD_DELETE"]').trigger('click')
  const dialogs = useDialogsStore()
  assert(dialogs.currentDialog)
  expect(dialogs.currentDialog.dialog.confirmMessage).toContain('Visa •••• 5678')
  // The card goes only after this answer, so the form is read once both waits below are over.
  dialogs.callAction(dialogs.currentDialog.dialog.id, DialogAction.CONFIRM)
  await flushPromises()
  await settle()
  expect(data()).toEqual({ card: 'demo-card-1' })
  expect(form.text()).not.toContain('5678')
})

it('keeps the chosen row of a long list in sight, and offers a new card only where one is allowed', async () => {
  const { mutations, actions } = usePaymentsModule()
  const creditCards = ['1', '2', '3', '4', '5'].map((token) => ({ token, pan: token, type: 'VISA', phone: '' }))
  await actions.loadWithdrawalSystem('card')
  // Set after the system is loaded and before the form is drawn, so that the widget starts with
  // these five cards.
  mutations.update({ creditCards })
  const { form } = await drawForm({ card: '5' })
  const rows = () => form.findAll<HTMLInputElement>('[type="radio"]').map(({ element }) => element.value)
  // The first three rows and the chosen fifth; '4' stays folded away. The exact list also proves
  // that there is no row for a new card.
  expect(rows()).toEqual(['1', '2', '3', '5'])
  await form.get('[aria-expanded]').trigger('click')
  expect(rows()).toEqual(['1', '2', '3', '4', '5'])
})

it('gives up an expiry date as soon as a digit of it is deleted', async () => {
  const { field, type, data } = await drawForm({ expiration: '' })
  await type('expiration', '1234')
  expect(data()).toEqual({ expiration: '12/34' })
  // Only the key press is simulated, so the widget itself has to take the digit away. The form
  // then holds no date at all, while the input still shows the rest.
  await field('expiration').trigger('keydown', { key: 'Backspace' })
  expect(data()).toEqual({})
  expect(field('expiration').element.value).toBe('12/3')

  // Leaving the field hands the unfinished text to the form, which can then mark it as invalid.
  await field('expiration').trigger('blur')
  expect(data()).toEqual({ expiration: '12/3' })
  expect(field('expiration').attributes('aria-invalid')).toBe('true')
})

it('shows every digit of a pasted number, whichever brand stood there before', async () => {
  const { form, field, type, data } = await drawForm({ number: '' })
  await type('number', '34')
  expect(form.get('.card-number-input__logo').attributes('alt')).toBe('card-amex')
  expect(form.text()).toContain('DUV2_MINIMUM_SYMBOL_LIMIT')

  // '34' made the brand AMEX, which ends at 15 digits. The pasted number has 19 and begins like a
  // VISA, which ends at 16: none is cut off, and a message reports the excess instead.
  paste(field('number').element, '4111 1111 1111 1111 222')
  await flushPromises()
  expect(data()).toEqual({ number: '4111111111111111222' })
  expect(field('number').element.value).toBe('4111 1111 1111 1111 222')
  expect(form.text()).toContain('DUV2_MAXIMUM_SYMBOL_LIMIT')
})

it('shows only the last four digits of a saved number', () => {
  const props = { name: 'number', value: '430000******5678', disabled: true }
  expect(mount(paymentsFormWidgets.CardNumber, { props }).get('input').element.value).toBe('•••• •••• •••• 5678')
})
