import {
  doLogin,
  doLoginCas,
  doLoginFingerprint,
  doLoginG2sv,
  G2svErrorCode,
  PinCodeErrorCode,
  type DoLoginData,
  type LoginFingerprintInput,
  type LoginG2SVInput,
  type LoginInput,
  type LoginSsoInput,
} from '@/api'
import { getApiClient, type GqlRequestOptions } from '@/api/client'
import { convertToBaseError } from '@/core/errors'

/** The values are what analytics call the methods. */
export enum LoginMethod {
  DEFAULT = 'Default',
  CAS = 'CAS',
  G2SV = 'Two-factor authentication',
  FINGERPRINT = 'Fingerprint',
}

interface LoginInputs {
  [LoginMethod.DEFAULT]: LoginInput
  [LoginMethod.CAS]: LoginSsoInput
  [LoginMethod.G2SV]: LoginG2SVInput
  [LoginMethod.FINGERPRINT]: LoginFingerprintInput
}

/** What a customer logs in with, under the method that takes it. */
export type LoginAttempt = {
  [Method in LoginMethod]: { readonly loginMethod: Method; readonly payload: LoginInputs[Method] }
}[LoginMethod]

/** The server has accepted name and password, and waits for a code or a PIN. */
export function isHeldBack(error: unknown): boolean {
  const { code } = convertToBaseError(error)
  return code.equals(G2svErrorCode.G2SV_REQUIRED) || code.equals(PinCodeErrorCode.PIN_CODE_VERIFICATION_NEEDED)
}

export function sendLogin(attempt: LoginAttempt, requestOptions: GqlRequestOptions): Promise<DoLoginData> {
  const client = getApiClient()
  switch (attempt.loginMethod) {
    case LoginMethod.DEFAULT:
      return doLogin(client, (data) => data.mutations.auth.login, { options: attempt.payload }, requestOptions)
    case LoginMethod.CAS:
      return doLoginCas(client, (data) => data.mutations.auth.loginSso, { options: attempt.payload }, requestOptions)
    case LoginMethod.G2SV:
      return doLoginG2sv(client, (data) => data.mutations.auth.loginG2sv, { options: attempt.payload }, requestOptions)
    case LoginMethod.FINGERPRINT:
      return doLoginFingerprint(
        client,
        (data) => data.mutations.auth.loginFingerprint,
        { options: attempt.payload },
        requestOptions,
      )
    default:
      // Callers that the compiler does not see, such as the shell of the phone.
      throw new Error(`Unknown loginMethod=${String((attempt as { loginMethod: unknown }).loginMethod)}`)
  }
}
