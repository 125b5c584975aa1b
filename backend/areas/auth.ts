/*
 * Logs customers in and out of a session. Each first step, be it password, fingerprint or ticket,
 * finds a customer, checks the captcha and calls `goOn`. That function either puts the customer
 * into the session or holds the login back in `session.heldBack` and refuses with the code still
 * needed. The mutations for the app code and the PIN pick the held customer up from there and call
 * `goOn` again.
 */
import type { LoginFingerprintInput, LoginG2SVInput, LoginInput, LoginPinCodeInput, LoginSsoInput } from '@/api'
import { Refusal, type Area, type Call } from '../area.ts'
import { checkCaptcha } from '../entrance/captcha.ts'
import { checkPin, takeTwoFactorCode, wrongTwoFactorCode } from '../entrance/codes.ts'
import type { Customer } from '../customers.ts'
import { takeTicket } from '../entrance/singleSignOn.ts'

const wrongLogin = { ru: 'Неверный логин или пароль', en: 'Wrong login or password' }
const wrongFingerprint = {
  ru: 'Войдите с паролем и включите вход по отпечатку снова',
  en: 'Log in with your password and set the fingerprint login up again',
}

export default {
  mutations: {
    'auth.login': (call: Call<LoginInput>) => {
      const { username, password, loginType } = call.input
      const customer = findCustomer(call, username, password)
      // The refusal names the way of logging in; without a `loginType` it is
      // "LOGIN_BY_ACCOUNT_FAILED".
      if (!customer) throw new Refusal(`LOGIN_BY_${loginType ?? 'ACCOUNT'}_FAILED`, wrongLogin)
      checkCaptcha(call, customer)
      return goOn(call, customer, 'password')
    },

    'auth.loginFingerprint': (call: Call<LoginFingerprintInput>) => {
      const { username, password, deviceUUID, deviceSecret } = call.input
      const customer = findCustomer(call, username, password)
      // An unknown device gives undefined, which equals no secret, so it is refused like a wrong
      // one.
      if (!customer || customer.fingerprints.get(deviceUUID) !== deviceSecret) {
        throw new Refusal('INVALID_LOGIN_DATA', wrongFingerprint)
      }
      checkCaptcha(call, customer)
      return goOn(call, customer, 'password')
    },

    'auth.loginG2sv': (call: Call<LoginG2SVInput>) => {
      const customer = heldBack(call, 'twoFactor')
      // A wrong code leaves `heldBack` in place, so the customer can try again without the
      // password.
      if (!takeTwoFactorCode(customer, call.input.tfaCode, call.world.now())) {
        throw wrongTwoFactorCode()
      }
      return goOn(call, customer, 'twoFactor')
    },

    'auth.loginPinCode': (call: Call<LoginPinCodeInput>) => {
      const customer = heldBack(call, 'pinCode')
      checkPin(customer, call.input.pinCode, call.world.now())
      // The answer of `goOn` is dropped because this mutation has a different shape of result.
      goOn(call, customer, 'pinCode')
      return { customerData: { customerLogin: customer.login } }
    },

    'auth.loginSso': (call: Call<LoginSsoInput>) => {
      const customer = takeTicket(call.world, call.input.ssoLoginTicket)
      if (!customer) throw new Refusal('INVALID_LOGIN_DATA', wrongLogin)
      checkCaptcha(call, customer)
      // A ticket counts as a password, so the app code and the PIN are still asked for.
      return goOn(call, customer, 'password')
    },

    'auth.logout': ({ session }: Call) => {
      session.customer = undefined
      // A login left half done could otherwise be finished after the logout.
      session.heldBack = undefined
      return { result: 'OK' }
    },
  },
} satisfies Area

function findCustomer({ world }: Call, username: string, password: string): Customer | undefined {
  const customer = world.customers.findByName(username)
  // An unknown name and a wrong password both give undefined, so callers answer them alike.
  return customer?.password === password ? customer : undefined
}

function heldBack({ session }: Call, waitsFor: 'twoFactor' | 'pinCode'): Customer {
  // The step must match: a session that waits for the app code cannot go on with the PIN.
  if (session.heldBack?.for === waitsFor) return session.heldBack.customer
  throw new Refusal('ACCESS_DENIED', { ru: 'Войдите ещё раз', en: 'Log in again' })
}

/** Password, then the code of the app, then the PIN: the login is held back until the last one asked for is given. */
function goOn({ session }: Call, customer: Customer, given: 'password' | 'twoFactor' | 'pinCode') {
  // Whoever was logged in before is out from here on, even if the new login stops at a code.
  session.customer = undefined
  if (customer.twoFactor && given === 'password') {
    session.heldBack = { customer, for: 'twoFactor' }
    throw new Refusal('G2SV_REQUIRED', { ru: 'Введите код из приложения', en: 'Enter the code of your app' })
  }
  // With both codes set up, "password" stops at the app code, "twoFactor" stops here, and
  // "pinCode" reaches the end.
  if (customer.pinCode?.askedAtLogin && given !== 'pinCode') {
    session.heldBack = { customer, for: 'pinCode' }
    throw new Refusal('PIN_CODE_VERIFICATION_NEEDED', { ru: 'Введите PIN-код', en: 'Enter your PIN code' })
  }
  session.heldBack = undefined
  session.customer = customer
  return { phoneIdentificationRequired: 'NO', showFortuneWheelWindow: false }
}
