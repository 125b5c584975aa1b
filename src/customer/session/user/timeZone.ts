import { doModifyTimeZone } from '@/api'
import { getApiClient } from '@/api/client'
import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { useAuthStore } from '@/core/app/stores/session'
import { roundToDivisible, ServerTime } from '@/core/utils/date'

/** The offset that the server knows, in hours. */
const storageKey = 'customerTimezoneOffset'
/** The server takes half hours, in minutes. */
const step = 30

/** Tells the server the customer's time zone when it is another one than before. */
export async function syncCustomerTimeZone(isSameCustomer: () => boolean): Promise<void> {
  if (!useAuthStore().isLoggedIn) {
    localStorageManager.removeItem(storageKey)
    return
  }
  const known = localStorageManager.getItem(storageKey)
  const hours = ServerTime.getCustomerTimezoneOffset()
  if (known === String(hours)) return

  const minutes = hours * 60
  if (minutes % step !== 0) {
    logger.error('Customer timezone is not divisible by 30', {
      timeZone: minutes,
      timezoneOffset: hours,
      oldTimezoneOffset: known,
      serverTimeShift: ServerTime.getTimeShift(),
      getTimezoneOffset: new Date().getTimezoneOffset(),
    })
  }
  try {
    await doModifyTimeZone(
      getApiClient(),
      (data) => data.mutations.customer.modifyTimeZone,
      { options: { timeZone: roundToDivisible(minutes, step) } },
      { silent: true },
    )
  } catch {
    // The server does not know it yet, so the next login tells it again.
    return
  }
  if (isSameCustomer()) localStorageManager.setItem(storageKey, String(hours))
}
