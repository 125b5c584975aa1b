// What lies around the login: the single sign-on server, and the letter about a device that the customer may not know.
import type { MarkDeviceUntrustedRequest } from '@/api'
import { keptFor, Refusal, type Area, type Call, type RouteCall } from '../area.ts'
import { customerIn, readJson } from '../sections.ts'
import type { Session } from '../sessions.ts'
import { issueTicket, singleSignOn } from '../entrance/singleSignOn.ts'

/**
 * Links are sent, looked up and used up under this one title, so the three places must share it.
 */
const newDevice = 'Login from a new device'

/** By login. They stay when the customer logs out. */
const savedPasswords = keptFor<Session, Map<string, string>>(() => new Map())

/** It keeps a login as it writes it itself, not as the customer has typed it. */
const spell = (username: string | null) => (username ?? '').trim().toLowerCase().replace(/^\+/, '')

/**
 * Gives the names alone; the passwords stay on the server.
 */
const listSaved = ({ session }: Call) => ({ cookiesOk: true, usernames: [...savedPasswords(session).keys()] })
const readForm = async (call: RouteCall) => new URLSearchParams((await call.body()).toString())

export default {
  mutations: {
    'customer.markDeviceUntrusted': ({ input: { hash, password }, world }: Call<MarkDeviceUntrustedRequest>) => {
      // Looking a token up does not use it up, which lets the same link work for both steps.
      const customer = world.outbox.findToken(newDevice, hash)
      if (!customer)
        throw new Refusal('INVALID_HASH', { ru: 'Ссылка больше не действует', en: 'This link has expired' })
      if (password === customer.password) {
        throw new Refusal('PASSWORDS_SAME', { ru: 'Это ваш прежний пароль', en: 'This is your old password' })
      }
      // Runs at both steps, so declining the device forgets the known fingerprints even if no new
      // password follows.
      customer.fingerprints.clear()
      // The link serves twice: without a password to decline the device, then to set the new one.
      if (password) {
        customer.password = password
        // Once the password is set the token is spent, and opening the link again ends in
        // INVALID_HASH.
        world.outbox.takeToken(newDevice, hash)
      }
      return { result: 'OK' }
    },
  },

  routes: {
    'GET /sso/rest/auth/saved-passwords': listSaved,

    'POST /sso/rest/auth/saved-passwords/delete': async (call) => {
      // The name must be spelled just as it was when saved, or nothing is found to delete: " +ABC
      // " becomes "abc".
      savedPasswords(call.session).delete(spell((await readForm(call)).get('username')))
      return listSaved(call)
    },

    'POST /sso/rest/auth/login': async (call) => {
      const { session, world } = call
      const form = await readForm(call)
      const username = spell(form.get('username'))
      // The mere presence of the `saved-password` field, whatever its value, selects the password
      // kept for this session. If none is kept under that name, the result is undefined and does
      // not match the customer's.
      const password = form.has('saved-password') ? savedPasswords(session).get(username) : form.get('password')
      const customer = world.customers.findByName(username)
      // An unknown login and a wrong password get one answer, which does not tell whether the
      // login exists.
      if (!customer || customer.password !== password) {
        throw new Refusal('INVALID_LOGIN_DATA', { ru: 'Неверный логин или пароль', en: 'Wrong login or password' })
      }
      // Comes after the check, so only a password that has just worked is kept.
      savedPasswords(session).set(username, password)
      // A session without anything in it would not be kept.
      session.cookies.set('sso', 'true')
      return { username, ticket: issueTicket(world, customer) }
    },

    'POST /backend/sso': async (call) => {
      // Only a real `true` switches it on; the text "true" or a missing value switches it off.
      singleSignOn(call.world).isOn = (await readJson(call))['isOn'] === true
    },

    'POST /backend/new-device': async (call) => {
      // The customer is the one named in the request's body, not the one who is logged in.
      const customer = customerIn(await readJson(call), call.world)
      call.world.outbox.sendLink(customer, newDevice, (hash) => `/untrusted-device/${hash}`)
    },
  },

  sections: [
    {
      id: 'login',
      title: 'Login',
      order: 12,
      // The view is built from the current state, so the button offers the opposite of what is set
      // now.
      view: ({ world }) => {
        const { isOn } = singleSignOn(world)
        // The letter goes by email, so customers without an address are not offered.
        const choices = world.customers.all
          .filter(({ email }) => email.includes('@'))
          .map(({ login }) => ({ value: login, label: login }))
        return {
          note: `Single sign-on is ${isOn ? 'on' : 'off'}; the application reads that at its start. Letters go to the outbox.`,
          controls: [
            {
              label: `Switch single sign-on ${isOn ? 'off' : 'on'}`,
              call: 'POST /backend/sso',
              values: { isOn: !isOn },
            },
            {
              label: 'Write about a new device',
              call: 'POST /backend/new-device',
              fields: [{ name: 'login', label: 'To', choices }],
            },
          ],
        }
      },
    },
  ],
} satisfies Area
