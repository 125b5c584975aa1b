/*
 * Shallow-mounts the payment system component on form data put straight into the store, then
 * checks whether the load failure shows and whether its retry event reaches the parent.
 */
import LoadFailure from '@/ui-kit/loader/LoadFailure.vue'
import { shallowMount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import type { CurrentPaymentSystemDataDocument } from '../records'
import { usePaymentsModule } from '../store/payments.module'
import PaymentsSystem from './PaymentsSystem.vue'

const form = { formStep: 'INITIAL', uiFormSchema: { order: [], fields: [] }, formValidationSchema: null }

// Both rows share the same empty form, so isTerminal alone decides the outcome.
it.each([
  { what: 'a system without its form', given: form, fails: true },
  { what: 'a terminal, which has none', given: { ...form, isTerminal: true }, fails: false },
])('offers to load it again ($fails): $what', ({ given, fails }) => {
  usePaymentsModule().actions.setFormData(given)
  const props = { paymentSystem: given as unknown as CurrentPaymentSystemDataDocument, deposit: true, isPending: false }
  const page = shallowMount(PaymentsSystem, { props, global: { mocks: { $t: String } } })
  const failure = page.findComponent(LoadFailure)
  expect(failure.exists()).toBe(fails)
  if (fails) failure.vm.$emit('retry')
  // emitted gives undefined for an event that never fired, hence the fallback to an empty list.
  expect(page.emitted('retry') ?? []).toHaveLength(fails ? 1 : 0)
})
