/*
 * Plays the state services' login in both of its ways. Directly, a link opens the login page,
 * whose answer returns to the application with a state and a code for `esiaDataFetch` to check
 * against the login kept under that state. Through the payment centre, the answer is kept in the
 * world's `detour`, and `esiaRedirect` collects it. `setEsiaWay` chooses the way, and `esiaConfig`
 * tells the client which one holds.
 */
import { randomUUID } from 'node:crypto'
import type { EsiaAuth2LinkRequest, EsiaIdentificationType, EsiaResponseInput } from '@/api'
import { Content, keptFor, Refusal, type Area, type Call } from '../area.ts'
import type { Customer } from '../customers.ts'
import type { Language } from '../demo.ts'
import { escapeHtml, outsidePage } from '../outside.ts'
import type { Session } from '../sessions.ts'
import type { World } from '../world.ts'
import { change, changeSoon, checkMayApply, done, submitted } from './application.ts'

/**
 * Ties a login to the session and customer that began it, and holds the code that only consent
 * hands over.
 */
interface Login {
  session: Session
  customer: Customer
  code: string
}

/** The logins under way, by their `state`. */
const logins = keptFor((_world: World) => new Map<string, Login>())
/** The payment centre's page, while the login goes through it: where it leads back to, and what was pressed there. */
const detour = keptFor((_world: World): { page?: string | undefined; origin?: string; isAllowed?: boolean } => ({}))

const wordsIn = {
  ru: {
    portal: 'Портал услуг',
    centre: 'Платёжный центр',
    expired: 'Эта ссылка устарела.',
    forBookmaker: 'Букмекер просит ваши паспортные данные.',
    forCentre: 'Портал услуг передаст нам ваши паспортные данные.',
    allow: 'Разрешить',
    refuse: 'Отказать',
    refused: 'Портал услуг не передал ваши данные',
  },
  en: {
    portal: 'State services',
    centre: 'Payment centre',
    expired: 'This link has expired.',
    forBookmaker: 'The bookmaker asks for your passport data.',
    forCentre: 'The state services will hand us your passport data.',
    allow: 'Allow',
    refuse: 'Refuse',
    refused: 'The state services have not handed over your data',
  },
}

const refusedIn = (language: Language) => ({ status: 'ERROR', loginError: wordsIn[language].refused }) as const

export function esiaConfig(world: World) {
  // The way is not stored on its own: a page address means ETSUPIS, its absence NATIVE. The
  // default turns undefined into the null that the client gets.
  const { page = null } = detour(world)
  return { esiaIdentificationType: page ? 'ETSUPIS' : 'NATIVE', etsupisEsiaRedirectUrl: page }
}

/** `origin` is the application's. */
export async function setEsiaWay(world: World, way: EsiaIdentificationType, origin: string): Promise<void> {
  const page = way === 'ETSUPIS' ? `${await world.outside.address()}/payment-centre/esia` : undefined
  // Changes the kept object in place, so that later calls of `detour` see it. An undefined `page`
  // is assigned as well, and that is what switches back to NATIVE.
  Object.assign(detour(world), { page, origin })
}

/** Adds no entry to the history, which a frame shares with the application. */
const leadingTo = (address: string, label: string) =>
  `<button data-to="${escapeHtml(address)}" onclick="location.replace(this.dataset.to)">${label}</button>`

/** Return addresses are paths, and the routes lie behind "#". In a frame the application reads the address itself. */
const returnPage = () =>
  new Content(
    'text/html; charset=utf-8',
    `<!doctype html><link rel="icon" href="data:,"><title>…</title>
<script>if (top === self) location.replace('/#' + location.pathname + location.search)</script>`,
  )

export const stateServices = {
  queries: {
    'identification.getEsiaAouth2Link': async ({ customer, input, session, world }: Call<EsiaAuth2LinkRequest>) => {
      // The login page builds its return address from the session's origin, so any other `backUrl`
      // would not be honoured and is refused here.
      if (input.backUrl !== `${session.origin}/esia-login`) throw new Refusal('WRONG_BACK_URL', 'Unknown "backUrl".')
      const state = randomUUID()
      // The link carries only the state. The code stays in the map until the login page puts it
      // into the address behind the Allow button.
      logins(world).set(state, { session, customer, code: randomUUID() })
      return { link: `${await world.outside.address()}/state-services/login?state=${state}` }
    },
  },

  mutations: {
    'identification.esiaDataFetch': ({ customer, input, session, world, language }: Call<EsiaResponseInput>) => {
      const login = logins(world).get(input.state)
      // Any page can open the return address with a stranger's code.
      if (login?.session !== session || login.customer !== customer) {
        throw new Refusal('WRONG_STATE', { ru: 'Вход устарел. Начните заново', en: 'This login is over. Begin anew' })
      }
      // Removed before the further checks, so a state works once, even if the application is then
      // refused.
      logins(world).delete(input.state)
      checkMayApply(customer)
      // The Refuse button returns an error in place of a code, so a refusal ends in the other
      // branch, as a wrong code does.
      if (input.code === login.code) {
        // A new application takes the place of one that was refused or has run out.
        const reopened = {
          ...submitted,
          identificationStage: 'FORM_NOT_SUBMITTED',
          identificationStatus: null,
        } as const
        change(customer, { ...reopened, esiaLoginData: { status: 'WAITING', loginError: null } })
        changeSoon(customer, world, { esiaLoginData: { status: 'DATA_REQUESTED', loginError: null } })
      } else change(customer, { esiaLoginData: refusedIn(language) })
      return done
    },

    'identification.esiaRedirect': ({ customer, world, language }: Call) => {
      checkMayApply(customer)
      const { isAllowed } = detour(world)
      // The answer is used up on reading, so a second redirect without a new visit to the payment
      // centre counts as refused. No answer at all counts so too.
      detour(world).isAllowed = false
      change(customer, { esiaResultPending: true, esiaLoginData: null })
      changeSoon(
        customer,
        world,
        isAllowed ? submitted : { esiaResultPending: false, esiaLoginData: refusedIn(language) },
      )
      return { esiaRedirectDate: world.now() }
    },
  },

  routes: { 'GET /esia-login': returnPage, 'GET /esia-result': returnPage },

  outside: {
    'GET /state-services/login': ({ query, world, language }) => {
      const words = wordsIn[language]
      const state = query.get('state') ?? ''
      const login = logins(world).get(state)
      // An unknown state ends here. Past this line it is a key of the map, a UUID, and needs no
      // encoding in the address below.
      if (!login) return outsidePage(words.portal, `<p>${words.expired}</p>`, language)
      const back = `${login.session.origin}/esia-login?state=${state}`
      return outsidePage(
        words.portal,
        `<p>${words.forBookmaker}</p>
${leadingTo(`${back}&code=${login.code}`, words.allow)}${leadingTo(`${back}&error=access_denied`, words.refuse)}`,
        language,
      )
    },

    'GET /payment-centre/esia': ({ language }) => {
      const words = wordsIn[language]
      return outsidePage(
        words.centre,
        `<p>${words.forCentre}</p>
${leadingTo('/payment-centre/esia/allow', words.allow)}${leadingTo('/payment-centre/esia/refuse', words.refuse)}`,
        language,
      )
    },

    // The return address says nothing: the bookmaker hears the answer from the payment centre itself.
    'GET /payment-centre/esia/:answer': ({ params, world, language }) => {
      // Only "allow" is consent; any other word in the path is a refusal.
      detour(world).isAllowed = params['answer'] === 'allow'
      // Stringified to make a quoted literal for the script. The origin is the one given to
      // `setEsiaWay`, as this page belongs to another address.
      const back = JSON.stringify(`${detour(world).origin}/esia-result`)
      return outsidePage(wordsIn[language].centre, `<script>location.replace(${back})</script>`, language)
    },
  },
} satisfies Area
