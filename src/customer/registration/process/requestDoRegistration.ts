import { doRegistration, type DoRegistrationData, type RegistrationType } from '@/api'
import { getApiClient } from '@/api/client'
import { useAuthStore } from '@/core/app/stores/session'
import { toKeyValueList } from '@/core/utils/form'
import { useDeviceFingerprints } from '@/customer/session/device-id/identity.store'
import { getFullAuthData } from '@/device/keystore'
import { getAppsFlyerUID } from '@/device/services/attribution'
import type { FormValues } from '@/forms/engine/schema'

export interface StepOptions {
  registrationType: RegistrationType
  schemaId: string
  addFingerprint: boolean
  /** They follow the entries of the form. */
  extraFormParams?: readonly { key: string; value: string }[]
}

async function describeDevice() {
  const { deviceFingerprint, deviceFingerprintJs } = await useDeviceFingerprints().getDeviceFingerprints()
  const { cordovaDeviceUUID, appGUID } = await getFullAuthData()
  return {
    fingerprint: deviceFingerprint,
    fpjsVisitorId: deviceFingerprintJs,
    cordovaDeviceUUID: cordovaDeviceUUID ?? '',
    appGUID: appGUID ?? '',
  }
}

async function prepareRegistrationInput(
  formData: FormValues,
  { registrationType, schemaId, addFingerprint, extraFormParams = [] }: StepOptions,
) {
  const appsflyerId = await getAppsFlyerUID()
  const device = addFingerprint ? await describeDevice() : {}
  const formParams = [...toKeyValueList(formData), ...extraFormParams]
  return { ...device, appsflyerId, registrationType, schemaId, formParams }
}

/** All steps are one operation of the server. It answers with the next form, or with the new customer. */
export async function requestDoRegistration(formData: FormValues, options: StepOptions): Promise<DoRegistrationData> {
  // The phone may take long. Whoever has come in since must not find themselves in the new account.
  const isSameSession = getApiClient().rememberSession()
  const simpleRegistration = await prepareRegistrationInput(formData, options)
  return useAuthStore().requestLogin(
    () =>
      doRegistration(getApiClient(), (data) => data.mutations.registration.submit, { options: { simpleRegistration } }),
    isSameSession,
    ({ customerData }) => customerData !== null,
  )
}
