/*
 * Follows the button's label through the store: a fee loaded for 12,000 by card turns it into
 * 11,760, and another amount, system or direction brings the full amount back.
 */
import { expect, it } from 'vitest'
import { shallowRef } from 'vue'
import { FormWidget } from '@/forms/engine/schema'
import { usePaymentsModule } from '../store/payments.module'
import { useCustomerAtTheTill } from '../testing/customerAtTheTill'
import { useSubmitButton } from './useSubmitButton'

useCustomerAtTheTill()

it('names what is paid out after the fee, but only of the payment that the fee was asked for', async () => {
  const { actions } = usePaymentsModule()
  const amount = shallowRef(12_000)
  const fields = shallowRef({ amount: { widget: FormWidget.FastSum } })
  const { submitButton } = useSubmitButton({ fields, amount, isPending: () => false })

  await actions.loadWithdrawalSystem('card')
  await actions.getCompanyFee({ amount: 12_000, paymentSystemId: 'card' })
  // The thousands may be parted by a no-break space, which \s matches too.
  expect(submitButton.value.label).toMatch(/11\s760/)
  amount.value = 11_000
  expect(submitButton.value.label).toMatch(/11\s000/)

  // Back at the amount of the fee, so only the changed system can explain the full 12,000.
  amount.value = 12_000
  await actions.loadWithdrawalSystem('wallet')
  expect(submitButton.value.label).toMatch(/12\s000/)
  await actions.loadDepositSystem('card')
  expect(submitButton.value.label).toMatch(/12\s000/)
})
