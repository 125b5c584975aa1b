/*
 * Sends a request to be called back, with the given phone number, the device's current time in
 * milliseconds and the login that the customer store holds.
 */
import { doRequestCallback, type PhoneInput } from '@/api'
import { getApiClient } from '@/api/client'
import { useCustomerDataStore } from '@/customer/session'
import { defineStore } from 'pinia'

export const useSupportCallbackStore = defineStore('support-callback', () => {
  async function requestCallback(phone: PhoneInput): Promise<void> {
    await doRequestCallback(getApiClient(), (data) => data.mutations.callback.request, {
      options: { phone, now: Date.now(), login: useCustomerDataStore().login },
    })
  }

  return { requestCallback }
})
