/*
 * Confirms a customer's phone number with a code and then binds the customer to the payment
 * centre. Two sets of mutations lead to the same `sendCode` and `confirm`, differing in refusal
 * codes and in how they treat a code sent a moment ago. The dossier carries the state between
 * calls: the number last written to, the count of codes, the time of the last one and the accepted
 * agreements. Binding requires a confirmed number.
 */
import type { EtsupisPhoneVerificationRequest, EtsupisVerifyRequest, ProcessTsupisQiwiAuthRequest } from '@/api'
import { agreementVersions, checkAgreements } from '../entrance/agreements.ts'
import { Refusal, type Call } from '../area.ts'
import type { Customer } from '../customers.ts'
import type { World } from '../world.ts'
import { change, changeSoon, done, dossierOf, stateOf } from './application.ts'

const purpose = 'payment centre'
const resendSeconds = 30
const mostCodes = 5

const texts = {
  agreements: { ru: 'Примите условия платёжного центра', en: 'Accept the terms of the payment centre' },
  taken: { ru: 'Этот номер уже используется', en: 'This number is in use already' },
  limit: { ru: 'Слишком много запросов кода', en: 'Too many codes were asked for' },
  wrongCode: { ru: 'Неверный код', en: 'Wrong code' },
  tooEarly: { ru: 'Код уже отправлен', en: 'A code has been sent already' },
  noPhone: { ru: 'Сначала подтвердите номер', en: 'Confirm the number first' },
}

/**
 * The customer's own number passes whatever its form. Another must be +79 and nine digits, must
 * not end in 00 and must not belong to a customer already; each failure is reported as a number in
 * use.
 */
const isUsable = (phone: string, customer: Customer, { customers }: World) =>
  phone === customer.phone ||
  (/^\+79\d{9}$/.test(phone) && !phone.endsWith('00') && !customers.all.some((other) => other.phone === phone))

/** Until another code may go to this number. */
function secondsLeft(phone: string, customer: Customer, world: World): number {
  const dossier = dossierOf(customer)
  // Rounded up, so that zero means the wait is really over: 12.5 seconds after a code, 17.5 are
  // left and 18 is returned.
  const left = Math.ceil(resendSeconds - (world.now() - dossier.lastCodeAt) / 1000)
  // The wait holds only for the number last written to. Another number may get a code at once, but
  // it still counts towards `mostCodes`.
  return phone === dossier.phone ? Math.max(left, 0) : 0
}

function sendCode(phone: string, method: string, customer: Customer, world: World): void {
  const dossier = dossierOf(customer)
  world.outbox.sendCode(phone, purpose, method === 'CALL_PASSWORD_CODE' ? 'CALL' : 'SMS')
  // `confirm` checks the code against this number, so it must be the one that the code went to.
  // The count and the time change only after the outbox call has returned.
  dossier.phone = phone
  dossier.codesSent += 1
  dossier.lastCodeAt = world.now()
}

/**
 * Takes the number from the dossier, not from the request, and falls back to the customer's own.
 * Each caller passes the refusal code that its own clients expect for a wrong code.
 */
function confirm(code: string, refusalCode: string, customer: Customer, world: World): void {
  const { phone = customer.phone } = dossierOf(customer)
  let isRight = false
  try {
    isRight = world.outbox.takeCode(phone, purpose, code)
  } catch (error) {
    // The payment centre has no word of its own for too many tries.
    if (!(error instanceof Refusal)) throw error
  }
  if (!isRight) throw new Refusal(refusalCode, texts.wrongCode)
  customer.phone = phone
  change(customer, { confirmedPhoneAuth: true, phoneIdentificationRequired: 'NO', tsupis2ErrorCode: null })
  // Only this stage moves on. A customer who confirms a number at a later stage keeps that stage.
  if (customer.identification.identificationStage === 'PHONE_NOT_VERIFIED') {
    change(customer, { identificationStage: 'FORM_NOT_INITIALIZED' })
  }
}

export const phoneMutations = {
  'identification.phoneVerificationInit': ({ customer, input, world }: Call<EtsupisPhoneVerificationRequest>) => {
    const dossier = dossierOf(customer)
    // Acceptance is stored as the text of the versions accepted. When a version changes, the texts
    // differ and the customer has to accept again.
    const versions = JSON.stringify(agreementVersions(world))
    if (input.acceptedOffer) {
      checkAgreements(world, input.acceptedOffer, input.acceptedPDA)
      dossier.acceptedVersions = versions
    }
    if (dossier.acceptedVersions !== versions) throw new Refusal('LEGAL_AGREEMENTS_REQUIRED', texts.agreements)

    const phone = input.phone ?? dossier.phone ?? customer.phone
    const phoneCodeMethod = input.phoneCodeMethod ?? 'SMS'
    if (!isUsable(phone, customer, world)) throw new Refusal('DUPLICATE_PHONE', texts.taken)
    // While the wait runs, no code is sent and nothing is refused: the answer just tells the
    // seconds left. The limit is looked at only when a code would really go out, so the sixth is
    // refused.
    if (secondsLeft(phone, customer, world) === 0) {
      if (dossier.codesSent >= mostCodes) throw new Refusal('SMS_LIMIT_EXCEEDED', texts.limit)
      sendCode(phone, phoneCodeMethod, customer, world)
    }
    return { ...done, phoneCodeMethod, canResendCodeAfterSeconds: secondsLeft(phone, customer, world) }
  },

  'identification.phoneVerificationVerify': ({ customer, input, world }: Call<EtsupisVerifyRequest>) => {
    confirm(input.code, 'WRONG_CODE', customer, world)
    return done
  },

  'identification.processTsupisAuth': ({ customer, input, world }: Call<ProcessTsupisQiwiAuthRequest>) => {
    const { cupurse: phone, smsCode } = input
    const formStep = input.phoneVerificationType ?? 'SMS'
    // With a code the request only confirms, and the number in `cupurse` is ignored. Without one
    // it asks for a code, and here a running wait is a refusal, unlike in `phoneVerificationInit`.
    if (smsCode) confirm(smsCode, 'SMS_CODE_INCORRECT', customer, world)
    else if (!isUsable(phone, customer, world)) throw new Refusal('CUSTOMER_REGPHONE_EXISTS', texts.taken)
    else if (secondsLeft(phone, customer, world) > 0)
      throw new Refusal('PREVIOUS_REQUEST_HAS_NOT_EXPIRED', texts.tooEarly)
    else if (dossierOf(customer).codesSent >= mostCodes) throw new Refusal('ACCESS_TO_DEVICE_DISABLED', texts.limit)
    else sendCode(phone, formStep, customer, world)
    return { formStep, validatedBy: smsCode ? 'sms' : 'phone', resultCode: 'AUTHENTICATION_SUCCESS' }
  },

  'identification.bind': ({ customer, world }: Call) => {
    if (!customer.identification.confirmedPhoneAuth) throw new Refusal('WRONG_API_USAGE', texts.noPhone)
    // The count goes up before the comparison. From a count of zero the first try ends with the
    // error TECHNICAL and the second without one, so a client meets both outcomes.
    const isFirstTry = ++dossierOf(customer).bindings === 1
    change(customer, { tsupisBindingRequestStatus: 'PENDING', tsupis1CustomerError: null })
    changeSoon(customer, world, {
      tsupisBindingRequestStatus: 'DONE',
      tsupis1CustomerError: isFirstTry ? 'TECHNICAL' : null,
    })
    return { identState: stateOf(customer, world) }
  },
}
