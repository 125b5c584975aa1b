/*
 * Holds what is known of pushes on this device in refs that start as false or empty and are
 * changed through the setters. The computed flags follow the site configuration, and one of them
 * also needs the device's support.
 */
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'

/** What screens ask of pushes on this device. */
export const usePushNotificationsStore = defineStore('push-notifications', () => {
  const siteConfig = useSiteConfigStore()
  const isSupported = shallowRef(false)
  const isAllowed = shallowRef(false)
  const token = shallowRef('')
  const deviceUUID = shallowRef('')

  return {
    isSupported,
    isAllowed,
    token,
    deviceUUID,
    isPushesEnabled: computed(() => isSupported.value && siteConfig.isPushNotificationsEnabled),
    isPushOnBetsEnabled: computed(() => siteConfig.pushNotificationsBlock?.isPushOnBetsEnabled ?? false),
    // `void` drops the assigned value, so the setter returns nothing.
    setIsSupported: (value: boolean) => void (isSupported.value = value),
    setIsAllowed: (value: boolean) => void (isAllowed.value = value),
    setToken: (value: string) => void (token.value = value),
    setDeviceUUID: (value: string) => void (deviceUUID.value = value),
  }
})
