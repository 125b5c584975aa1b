import { noop } from '@/core/async'
import { useAuthStore } from '@/core/app/stores/session'
import { watch } from 'vue'
import { useCustomerDataStore } from '../state/customerData.store'

/**
 * A logout that has not reached the server leaves the customer logged in there, and within a minute the server's
 * settings would log them in here again. While it is owed, the flag stays down and the logout is sent once more.
 */
export function useOwedLogout(sendAgain: () => Promise<void>): { setOwed: (isOwed: boolean) => void } {
  const flags = useAuthStore()
  const customer = useCustomerDataStore()
  let isOwed = false

  // Every login brings a record, and does so before it raises the flag.
  watch(
    () => customer.customerData,
    (record) => {
      if (record) isOwed = false
    },
    { flush: 'sync' },
  )
  watch(
    () => flags.isLoggedIn,
    (isLoggedIn) => {
      if (!isLoggedIn || !isOwed || flags.isTemporarySession) return
      flags.setLoggedIn(false)
      sendAgain().catch(noop)
    },
    { flush: 'sync' },
  )
  return { setOwed: (value) => void (isOwed = value) }
}
