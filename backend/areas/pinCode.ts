/*
 * Sets, checks and removes a customer's PIN code, including the reset of a forgotten one by a link
 * or a phone code. A reset takes two calls: one sends a token through the outbox, the other
 * redeems it and removes the PIN, after which a new one can be created. Removal remembers whether
 * the PIN was asked for at login, and creation reads that back. Several handlers first work out
 * whose PIN is meant, since the login may still be waiting for it.
 */
import type {
  CreatePinCodeRequest,
  DeletePinCodeRequest,
  GetPinCodeStatusData,
  ResetPinCodeRequest,
  SendResetTokenPhoneRequest,
  VerifyPinCodeRequest,
} from '@/api'
import { keptFor, Refusal, type Area, type Call } from '../area.ts'
import { checkPin } from '../entrance/codes.ts'
import type { Customer } from '../customers.ts'
import { notePinCheck } from '../entrance/pinChecks.ts'

const done = { result: 'OK' }
/**
 * Tokens and codes are stored and redeemed under this text, so sending and resetting must use the
 * same one.
 */
const purpose = 'PIN reset'

/** A changed or restored PIN is asked for at login if the one before it was. */
const formerPin = keptFor((_customer: Customer) => ({ askedAtLogin: false }))

export default {
  queries: {
    'pinCode.getPinCodeStatus': (call: Call): GetPinCodeStatusData => {
      // A running ban outranks the PIN itself: with a code set and the ban ending later than now,
      // the status is BANNED, and SET again once that time is reached.
      const { pinBannedUntil, pinCode, hadPinCode } = ownerOfPin(call)
      return {
        // Nothing at all without a PIN code: clients take every named status, "INITIAL" too, for one that exists.
        status: pinBannedUntil > call.world.now() ? 'BANNED' : pinCode ? 'SET' : null,
        wasPinCodeSetOnce: hadPinCode,
      }
    },
  },
  mutations: {
    'pinCode.createPinCode': (call: Call<CreatePinCodeRequest>) => {
      const customer = ownerOfPin(call)
      // Replacing a PIN takes a deletion or a reset first, so a new code cannot be set over one
      // that is still there.
      if (customer.pinCode) {
        throw new Refusal('PIN_CODE_EXISTS', { ru: 'PIN-код уже установлен', en: 'You have a PIN code already' })
      }
      customer.pinCode = { code: call.input.code, askedAtLogin: formerPin(customer).askedAtLogin }
      // Stays true after the PIN is removed, as removePin does not touch it.
      customer.hadPinCode = true
      notePinCheck(call)
      return done
    },
    'pinCode.verifyPinCode': (call: Call<VerifyPinCodeRequest>) => {
      checkPin(call.customer, call.input.code, call.world.now())
      notePinCheck(call, call.input.place ?? 'UNKNOWN')
      return done
    },
    'pinCode.deletePinCode': ({ customer, input, world }: Call<DeletePinCodeRequest>) => {
      // The result of checkPin is not looked at, so only its throwing keeps a wrong code from
      // reaching the removal below.
      checkPin(customer, input.code, world.now())
      return removePin(customer)
    },

    'pinCode.sendResetTokenEmail': (call: Call) => {
      const customer = ownerOfPin(call)
      // A customer without an address may have something else in this field, so the @ is looked
      // for, not mere presence.
      if (!customer.email.includes('@')) {
        throw new Refusal('NO_EMAIL', { ru: 'В профиле не указана почта', en: 'Your profile has no email address' })
      }
      call.world.outbox.sendLink(customer, purpose, (token) => `/reset-pin-code/${token}`)
      return done
    },
    'pinCode.sendResetTokenPhone': (call: Call<SendResetTokenPhoneRequest>) => {
      const way = call.input.method === 'CALL_PASSWORD_CODE' ? 'CALL' : 'SMS'
      // The code is filed under the owner's phone number and the purpose; resetPinCodePhone has to
      // ask with the same pair.
      call.world.outbox.sendCode(ownerOfPin(call).phone, purpose, way)
      return done
    },
    'pinCode.resetPinCodeEmail': (call: Call<ResetPinCodeRequest>) => {
      const customer = ownerOfPin(call)
      const { outbox } = call.world
      // The token is first looked up without being used. One that belongs to another customer is
      // refused and stays valid for its owner; it is taken only after the match.
      if (outbox.findToken(purpose, call.input.token) !== customer) {
        throw new Refusal('INVALID_TOKEN', { ru: 'Ссылка устарела', en: 'The link has expired' })
      }
      outbox.takeToken(purpose, call.input.token)
      return removePin(customer)
    },
    'pinCode.resetPinCodePhone': (call: Call<ResetPinCodeRequest>) => {
      const customer = ownerOfPin(call)
      // Checks and uses up the code in one step, unlike the link above, so nothing else has to be
      // taken before the PIN goes.
      if (!call.world.outbox.takeCode(customer.phone, purpose, call.input.token)) {
        throw new Refusal('INVALID_TOKEN', { ru: 'Код неверен или устарел', en: 'The code is wrong or has expired' })
      }
      return removePin(customer)
    },
  },
} satisfies Area

/** A customer whose login waits for a forgotten PIN must be able to restore it. */
function ownerOfPin(call: Call): Customer {
  const { heldBack } = call.session
  // While a login is held back for the PIN, the customer is known from the held login; otherwise
  // the customer of the call is meant.
  return heldBack?.for === 'pinCode' ? heldBack.customer : call.customer
}

function removePin(customer: Customer) {
  // Has to run before the PIN is cleared below. Without a PIN the remembered answer stays as it
  // was, so removing twice does not lose it.
  if (customer.pinCode) formerPin(customer).askedAtLogin = customer.pinCode.askedAtLogin
  // The failed attempts and the ban go together with the PIN, or a customer who has just reset it
  // would still be locked out.
  Object.assign(customer, { pinCode: null, wrongPins: 0, pinBannedUntil: 0 })
  return done
}
