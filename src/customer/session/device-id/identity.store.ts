import { getUniqueDeviceID } from '@/device/keystore'
import { defineStore } from 'pinia'
import { shallowReactive } from 'vue'

/** Where a fingerprint of the device can come from. The phone uses only its own id. */
export enum DeviceFingerprintKind {
  DEVICE_FINGERPRINT_JS = 'device_fingerprint_js',
  DEVICE_FINGERPRINT_BROWSER = 'device_fingerprint_browser',
  DEVICE_FINGERPRINT_NATIVE = 'device_fingerprint_native',
}

/** How logins and registrations name this device to the server. No finger is meant. */
export const useIdentityStore = defineStore('Identity', () => {
  const deviceFingerprints = shallowReactive(new Map<DeviceFingerprintKind, string>())

  /** Empty when the phone gives no id; the next call asks again. Never fails. */
  async function getDeviceFingerprint(): Promise<string> {
    const kind = DeviceFingerprintKind.DEVICE_FINGERPRINT_NATIVE
    const id = deviceFingerprints.get(kind) ?? (await getUniqueDeviceID())
    if (id) deviceFingerprints.set(kind, id)
    return id
  }

  return { deviceFingerprints, getDeviceFingerprint, getFingerPrintFromStorage: getDeviceFingerprint }
})

export function useDeviceFingerprints() {
  const identity = useIdentityStore()
  return {
    /** The server also takes a browser's visitor id, which a phone has no use for. */
    getDeviceFingerprints: async () => ({
      deviceFingerprint: await identity.getDeviceFingerprint(),
      deviceFingerprintJs: '',
    }),
  }
}
