// A guest becomes a customer: the main form, then a code to the phone.
import type { RegisterFormsInput, RegisterInput } from '@/api'
import { creditRegistration } from '../affiliate/credit.ts'
import { agreementVersions, checkAgreements } from '../entrance/agreements.ts'
import { Refusal, type Area, type Call } from '../area.ts'
import { checkCaptcha } from '../entrance/captcha.ts'
import { codeForm, mainForm } from '../entrance/registrationForms.ts'
import { readJson } from '../sections.ts'
import type { World } from '../world.ts'
import customerArea from './customer.ts'

type Entries = Readonly<Record<string, unknown>>

/**
 * sendCode files the code under this name and createCustomer takes it back under the same one, so
 * both must share the constant.
 */
const purpose = 'Registration'

export default {
  queries: {
    'registration.getAvailableForms': ({ input, say }: Call<RegisterFormsInput | undefined>) => ({
      isExcludedCountry: false,
      forms: [say(mainForm)],
      freeBetActionClass: input?.freeBetActionUrl ?? null,
      freeBetActionBannerUrl: null,
      freeBetTermsPage: null,
      freeBetBcode: input?.freeBetActionUrl ? 'FREEBET500' : null,
      regBannerUrl: '/pictures/registration.svg',
    }),
  },

  mutations: {
    'registration.submit': (call: Call<RegisterInput>) => {
      const { formParams } = call.input.simpleRegistration
      // The client sends a list of key and value pairs; when a key comes twice, the later pair
      // wins.
      const entries: Entries = Object.fromEntries(formParams.map(({ key, value }) => [key, value]))
      const phone = checkEntries(call.world, entries)
      // A missing step or INITIAL means that no code has been typed yet, and the submission goes
      // to sendCode; with another value it goes to createCustomer.
      const isCodeEntered = entries['step'] !== undefined && entries['step'] !== 'INITIAL'
      const next = isCodeEntered ? createCustomer(call, phone, entries) : sendCode(call, phone, entries)
      // The spread comes last, so that the form from sendCode replaces the null before it.
      return { result: 'OK', generatedPassword: null, form: null, customerData: null, ...next }
    },
  },

  routes: {
    'POST /backend/agreements': async (call) => {
      const { document } = await readJson(call)
      // Whatever is not "offer" counts as the personal-data agreement.
      agreementVersions(call.world)[document === 'offer' ? 'offer' : 'personalData'] += 1
    },
  },

  sections: [
    {
      id: 'registration',
      title: 'Registration',
      order: 13,
      view: ({ world }) => {
        const { offer, personalData } = agreementVersions(world)
        const call = 'POST /backend/agreements'
        return {
          note: 'Numbers that begin with 999 get a call instead of an SMS, those that begin with 900 are refused. An e-mail address that begins with "robot" brings a captcha. Codes go to the outbox.',
          controls: [
            { label: `Raise the offer from version ${offer}`, call, values: { document: 'offer' } },
            {
              label: `Raise the personal-data agreement from version ${personalData}`,
              call,
              values: { document: 'personalData' },
            },
          ],
        }
      },
    },
  ],
} satisfies Area

/** At every step, because the client could have changed them. Gives the phone number. */
function checkEntries({ customers, now }: World, entries: Entries): string {
  // Spreading undefined gives an empty object, so a missing PHONE_INPUT does not throw here: it
  // yields "+undefinedundefined", which the pattern below refuses.
  const { prefix, suffix }: Entries = { ...(entries['PHONE_INPUT'] as object) }
  const phone = `+${String(prefix)}${String(suffix)}`
  // After +79 come nine digits that may not begin with 00: +79990000001 passes, +79000000001 is
  // refused.
  if (!/^\+79(?!00)\d{9}$/.test(phone)) {
    throw new Refusal('INVALID_PHONE', {
      ru: 'На этот номер нельзя отправить код',
      en: 'This number cannot get a code',
    })
  }
  if (customers.findByName(phone)) {
    throw new Refusal('DUPLICATE_PHONE_NUMBER', { ru: 'Этот номер уже занят', en: 'This number is taken' })
  }
  if (customers.findByName(String(entries['EMAIL']))) {
    throw new Refusal('DUPLICATE_EMAIL', { ru: 'Этот адрес уже занят', en: 'This address is taken' })
  }
  const birth = new Date(String(entries['BIRTH_DATE']))
  // setUTCFullYear returns the shifted time in milliseconds, here the eighteenth birthday. An
  // unreadable date gives NaN, and as NaN <= now() is false, the negated test refuses it too;
  // rewritten with > it would let it pass. Someone born on 29 February 2004 comes of age on 1
  // March 2022.
  if (!(birth.setUTCFullYear(birth.getUTCFullYear() + 18) <= now())) {
    throw new Refusal('UNDER_MIN_BIRTH_YEAR', { ru: 'Играть можно с 18 лет', en: 'You must be 18 to play' })
  }
  return phone
}

function sendCode(call: Call, phone: string, entries: Entries) {
  const { world } = call
  // Both checks stand before the sending, so one that throws leaves the outbox untouched.
  if (entries['step'] === undefined) {
    const captchaAnswer = typeof entries['CAPTCHA_ANSWER'] === 'string' ? entries['CAPTCHA_ANSWER'] : null
    const isRobot = String(entries['EMAIL']).startsWith('robot')
    checkCaptcha({ world, input: { captchaAnswer } }, { captchaAtEveryLogin: isRobot })
    checkAgreements(world, entries['ACCEPTED_OFFER'], entries['ACCEPTED_PDA'])
  }
  const wanted = entries['phoneVerificationType']
  // An explicit choice beats the number: +7999 means a call by default, but an SMS once
  // phoneVerificationType names anything other than CALL_PASSWORD_CODE.
  const isByCall = wanted ? wanted === 'CALL_PASSWORD_CODE' : phone.startsWith('+7999')
  world.outbox.sendCode(phone, purpose, isByCall ? 'CALL' : 'SMS')
  return { form: codeForm(entries, isByCall ? 'CALL_PASSWORD_CODE' : 'SMS') }
}

function createCustomer(call: Call, phone: string, entries: Entries) {
  const { world, session } = call
  // The code is taken before anything is registered, so a wrong one leaves neither a customer nor
  // a changed session behind.
  if (!world.outbox.takeCode(phone, purpose, String(entries['code']))) {
    throw new Refusal('REG', { ru: 'Код неверен или устарел', en: 'The code is wrong or has expired' })
  }
  const own = { phone, email: String(entries['EMAIL']), password: String(entries['PASSWORD']) }
  session.heldBack = undefined
  // The session gets its customer before the call is handed on, because the bonus credit and the
  // user-data query below both receive this same call.
  session.customer = world.customers.register(own, world.now())
  creditRegistration(call, entries['BONUS_CODE'])
  return customerArea.queries['customer.getUserData'](call)
}
