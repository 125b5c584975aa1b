/*
 * Checks that an open demand for verification closes by itself when the customer's status changes.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { VerificationStatus } from '@/api'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { useCustomerDataStore } from '@/customer/session'
import { useCustomerAtTheTill } from '../testing/customerAtTheTill'
import { openPage } from '../testing/openPage'
import { useWithdrawalObstacles } from './useWithdrawalObstacles'

useCustomerAtTheTill()

it('takes the demand for a check away once the check is passed', async () => {
  const customer = useCustomerDataStore()
  const setStatus = (verificationStatus: VerificationStatus) =>
    customer.setCustomerData({ ...customer.customerData!, verificationStatus })
  // Set before the page opens, so that the later step to SUCCESS is a change its watcher can see.
  setStatus(VerificationStatus.STARTED)
  const { page } = await openPage('/withdrawals', useWithdrawalObstacles)
  // Not awaited, because the promise waits for an answer to the dialog, and this test gives none.
  void page.showVerification()
  await flushPromises()
  expect(useDialogsStore().currentDialog).toBeDefined()
  setStatus(VerificationStatus.SUCCESS)
  await flushPromises()
  expect(useDialogsStore().currentDialog).toBeUndefined()
})
