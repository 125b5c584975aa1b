// A forgotten password: a link by letter, or a code to the phone.
import type {
  PhoneInput,
  PwdRecoveryEmailChangePwdInput,
  PwdRecoveryEmailCheckUidInput,
  PwdRecoveryEmailSendUidInput,
  PwdRecoveryPhoneChangePwdInput,
  PwdRecoveryPhoneCheckSmsInput,
  PwdRecoveryPhoneSendSmsInput,
} from '@/api'
import { keptFor, Refusal, type Area, type Call } from '../area.ts'
import { checkCaptcha } from '../entrance/captcha.ts'
import type { Customer } from '../customers.ts'
import type { Session } from '../sessions.ts'

const done = { result: 'OK' }
/**
 * Links and codes are both issued and redeemed under this text, which keeps them apart from those
 * sent for other purposes.
 */
const purpose = 'Password reset'

/** Whose code this visitor has entered, and may therefore give a new password, once. */
const confirmed = keptFor<Session, Set<Customer>>(() => new Set())

export default {
  mutations: {
    'pwdRecoveryEmail.sendUid': (call: Call<PwdRecoveryEmailSendUidInput>) => {
      // The customer is found before the captcha is checked, because checkCaptcha needs to know
      // whom the request concerns. An unknown address is refused here.
      const customer = findCustomer(call, call.input.email)
      checkCaptcha(call, customer)
      call.world.outbox.sendLink(customer, purpose, (uid) => `/pwdreset/${uid}/${customer.email}`)
      return done
    },
    'pwdRecoveryEmail.isValidUid': (call: Call<PwdRecoveryEmailCheckUidInput>) => {
      // Called for its refusal alone. The token is not taken, so the link still works when the new
      // password is sent.
      ownerOfLink(call)
      return done
    },
    'pwdRecoveryEmail.changePwdByEmail': (call: Call<PwdRecoveryEmailChangePwdInput>) => {
      // The owner is found first and the token taken afterwards; the other way round, ownerOfLink
      // would no longer find it. Taking it makes the link good for one change of password.
      ownerOfLink(call).password = call.input.pwd
      call.world.outbox.takeToken(purpose, call.input.uid)
      return done
    },

    // A customer without an e-mail address gets a call, so that both ways can be tried.
    'pwdRecoveryPhone.sendPasswordResetVerificationCode': (call: Call<PwdRecoveryPhoneSendSmsInput>) => {
      // The way is chosen by the server and told to the client as formStep, so that it can show
      // the matching form.
      const isByCall = !ownerOfPhone(call).email.includes('@')
      sendCode(call, isByCall ? 'CALL' : 'SMS')
      return { formStep: isByCall ? 'CALL_PASSWORD_CODE' : 'SMS' }
    },
    'pwdRecoveryPhone.sendSms': (call: Call<PwdRecoveryPhoneSendSmsInput>) => {
      sendCode(call, 'SMS')
      return done
    },
    'pwdRecoveryPhone.checkSms': (call: Call<PwdRecoveryPhoneCheckSmsInput>) => {
      const customer = ownerOfPhone(call)
      // A correct code is used up here, so the change of password that follows cannot check it
      // again and relies on the confirmation noted below.
      if (!call.world.outbox.takeCode(customer.phone, purpose, call.input.sms)) {
        throw new Refusal('WRONG_SMS_CODE', { ru: 'Код неверен или устарел', en: 'The code is wrong or has expired' })
      }
      confirmed(call.session).add(customer)
      // A session without anything in it would not be kept.
      call.session.cookies.set('recovery', 'true')
      return done
    },
    'pwdRecoveryPhone.changePwdByPhone': (call: Call<PwdRecoveryPhoneChangePwdInput>) => {
      const customer = ownerOfPhone(call)
      // Set.delete tells whether the customer was there and removes it in the same step, so one
      // confirmation allows one new password. It belongs to the session: another visitor who knows
      // the number is refused.
      if (!confirmed(call.session).delete(customer)) {
        throw new Refusal('PHONE_NOT_CONFIRMED', { ru: 'Сначала подтвердите номер', en: 'Confirm your number first' })
      }
      customer.password = call.input.pwd
      return done
    },
  },
} satisfies Area

/**
 * Serves e-mail addresses and phone numbers alike, as both are looked up by findByName. The
 * refusal spares callers a check for undefined.
 */
function findCustomer({ world }: Pick<Call, 'world'>, name: string): Customer {
  const customer = world.customers.findByName(name)
  if (!customer) throw new Refusal('CUSTOMER_NOT_FOUND', { ru: 'Такой клиент не найден', en: 'No such customer' })
  return customer
}

function ownerOfPhone(call: Call<{ phone: PhoneInput }>): Customer {
  const { prefix, suffix } = call.input.phone
  // The number is joined with a leading plus: prefix 44 and suffix 7700900123 give
  // "+447700900123".
  return findCustomer(call, `+${prefix}${suffix}`)
}

function ownerOfLink({ input, world }: Call<PwdRecoveryEmailCheckUidInput>): Customer {
  const customer = world.outbox.findToken(purpose, input.uid)
  // The address in the link has to belong to the token's owner. An unknown token gives no
  // customer, whose missing email does not match the address either, so both cases get the same
  // refusal.
  if (customer?.email !== input.email) {
    throw new Refusal('INVALID_UID', { ru: 'Ссылка устарела', en: 'The link has expired' })
  }
  return customer
}

/**
 * The code goes to the number stored for the customer, and checkSms redeems it under that same
 * number. The captcha is checked before anything is sent.
 */
function sendCode(call: Call<PwdRecoveryPhoneSendSmsInput>, way: 'SMS' | 'CALL'): void {
  const customer = ownerOfPhone(call)
  checkCaptcha(call, customer)
  call.world.outbox.sendCode(customer.phone, purpose, way)
}
