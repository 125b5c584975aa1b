import { logger } from '@/core/logging'
import { localStorageManager } from '@/core/storage'
import { randomHex } from '@/core/utils/text'
import { getPhonePlugins, inTime, reasonText, type PromptTexts } from '@/device/plugins'
import { getAuthData, type AuthData } from './authData'
import { getUniqueDeviceID } from './deviceIds'
import { keyStore } from './keyStore'

export interface BiometricDevice {
  deviceUUID: string
  /** The server lets this device in by it. */
  deviceSecret: string
}

const log = logger.createNamespace('BiometricAuth')

export async function syncBiometricAuthState(): Promise<{ isSupported: boolean; isEnabled: boolean }> {
  const [isSupported, login, deviceSecret] = await Promise.all([isAvailable(), readLogin(), readDeviceSecret()])
  return { isSupported, isEnabled: login !== '' && deviceSecret !== null }
}

/** Rejects when the phone refuses; nothing is stored then. */
export async function saveBiometricAuthData({
  secret,
  ...texts
}: PromptTexts & { secret: string }): Promise<BiometricDevice> {
  await getFingerprint().registerSecret({
    ...pickTexts(texts),
    secret,
    confirmationRequired: false,
    invalidateOnEnrollment: true,
  })
  const deviceSecret = randomHex(16)
  await keyStore.set('biometricAuthToken', deviceSecret)
  if ((await keyStore.get('biometricAuthToken')) !== deviceSecret) {
    throw new Error('The phone has kept no device secret. A login by finger would find none.')
  }
  return { deviceUUID: await getUniqueDeviceID(), deviceSecret }
}

/**
 * Whether the phone has withdrawn the secret, as it does when another finger is enrolled: only a new set-up helps then.
 * Any other reason, such as a cancelled prompt, says nothing about the next time.
 */
export function isSecretWithdrawn(reason: unknown): boolean {
  return /invalidated|not.found/i.test(reasonText(reason))
}

/** Null when the login by finger is not set up. Rejects when the customer cancels the phone's prompt. */
export async function loadBiometricAuthData(texts: PromptTexts): Promise<(AuthData & BiometricDevice) | null> {
  const [login, deviceSecret] = await Promise.all([readLogin(), readDeviceSecret()])
  if (!login || !deviceSecret) {
    log.error('NO TOKEN')
    return null
  }
  // The phone withdraws the secret when a new finger is enrolled; a mere check of the finger would let that one in.
  await getFingerprint().loadSecret({ ...pickTexts(texts), confirmationRequired: false })
  const { password } = await getAuthData()
  return { login, password, deviceUUID: await getUniqueDeviceID(), deviceSecret }
}

export async function getBaseBiometricAuthData(): Promise<BiometricDevice | undefined> {
  const deviceSecret = await readDeviceSecret()
  return deviceSecret === null ? undefined : { deviceUUID: await getUniqueDeviceID(), deviceSecret }
}

export function clearBiometricAuthToken(): Promise<void> {
  return remove('biometricAuthToken')
}

export async function hasOldFingerScan(): Promise<boolean> {
  return Boolean(await keyStore.get('fingerprintToken').catch(() => null))
}

export function deleteOldFingerScan(): Promise<void> {
  return remove('fingerprintToken')
}

async function remove(key: 'biometricAuthToken' | 'fingerprintToken'): Promise<void> {
  await keyStore.remove(key).catch((error: unknown) => log.warn(`Failed to remove "${key}"`, error))
}

function getFingerprint() {
  const { fingerprint } = getPhonePlugins()
  if (!fingerprint) throw new Error('The phone has no login by finger.')
  return fingerprint
}

async function isAvailable(): Promise<boolean> {
  try {
    return (await inTime(getPhonePlugins().fingerprint?.isAvailable())) ?? false
  } catch {
    return false
  }
}

/** Older versions kept the login, without the password, in local storage. */
async function readLogin(): Promise<string> {
  const { login } = await getAuthData()
  return login || (localStorageManager.getItem('FingerScanLogin') ?? '')
}

async function readDeviceSecret(): Promise<string | null> {
  return (await keyStore.get('biometricAuthToken').catch(() => null)) || null
}

function pickTexts({ title, subtitle, cancelButtonTitle }: PromptTexts): PromptTexts {
  return { title, subtitle, cancelButtonTitle }
}
