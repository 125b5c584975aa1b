/*
 * Keeps one record of two flags, filled from the server and replaced as a whole on each change.
 * The toggles copy the present record, change one flag and hand it to the same save, which sends
 * what the record holds when it runs. Loading waits for saves first, and an answer for a customer
 * who has since gone is dropped.
 */
import { getPushSettings, savePushSettings, type PushNotificationSettingsRequest } from '@/api'
import { getApiClient } from '@/api/client'
import { localStorageManager } from '@/core/storage'
import { useCustomerMemory, useSavingInTurn, useSessionEnd } from '@/customer/session'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'

/** Set once the customer has wanted these pushes, so that they are not offered again. */
const savedKey = 'push-bets-setting-saved'

const nothingWanted: PushNotificationSettingsRequest = {
  isBetOutcomePushEnabled: false,
  isWinOnlyBetOutcomePushEnabled: false,
}

/** Whether the customer wants to hear how their bets have ended. */
export const usePushNotificationSettingsStore = defineStore('push-notification-settings', () => {
  const settings = shallowRef(nothingWanted)
  const rememberCustomer = useCustomerMemory()
  useSessionEnd(() => (settings.value = nothingWanted))

  async function fetchSettings(silent = false): Promise<void> {
    const isSameCustomer = rememberCustomer()
    // A load that overtook a pending save could bring back the flags from before it and overwrite
    // the customer's choice.
    await save.whenSaved()
    if (!isSameCustomer()) return
    const answer = await getPushSettings(
      getApiClient(),
      (data) => data.queries.customer.getPushNotificationSettings,
      {},
      { silent },
    )
    // Checked again, since the session may also have ended during the request.
    if (!isSameCustomer()) return
    settings.value = {
      isBetOutcomePushEnabled: answer.isBetOutcomePushEnabled ?? false,
      isWinOnlyBetOutcomePushEnabled: answer.isWinOnlyBetOutcomePushEnabled ?? false,
    }
  }

  const save = useSavingInTurn(() =>
    savePushSettings(getApiClient(), (data) => data.mutations.customer.savePushNotificationSettings, {
      options: settings.value,
    }),
  )

  async function saveSettings(wanted: PushNotificationSettingsRequest): Promise<void> {
    const isSameCustomer = rememberCustomer()
    // Screens show the choice before the server answers, and the save reads it from here, so this
    // must come first.
    settings.value = wanted
    await save()
    // What still waited when the session ended has not been saved.
    if (isSameCustomer() && wanted.isBetOutcomePushEnabled) localStorageManager.setItem(savedKey, '1')
  }

  return {
    isBetOutcomePushEnabled: computed(() => settings.value.isBetOutcomePushEnabled),
    isWinOnlyBetOutcomePushEnabled: computed(() => settings.value.isWinOnlyBetOutcomePushEnabled),
    fetchSettings,
    saveSettings,
    wasSaved: () => Boolean(localStorageManager.getItem(savedKey)),
    // The spread keeps the other flag, because a save sends both.
    toggleBetOutcomePush: () =>
      saveSettings({ ...settings.value, isBetOutcomePushEnabled: !settings.value.isBetOutcomePushEnabled }),
    saveIsWinOnlyBetOutcomePushEnabled: (isWinOnlyBetOutcomePushEnabled: boolean) =>
      saveSettings({ ...settings.value, isWinOnlyBetOutcomePushEnabled }),
  }
})
