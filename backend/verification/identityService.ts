// The outside identity service: its token, and a page whose buttons end the check.
import { randomUUID } from 'node:crypto'
import { Content, type Area, type Call } from '../area.ts'
import { parseRecord } from '../http.ts'
import { outsidePage } from '../outside.ts'
import type { World } from '../world.ts'
import { caseOf, decide } from './state.ts'

/**
 * The address has to be awaited, so callers get a promise and not a string.
 */
export const identityServiceAddress = async (world: World) => `${await world.outside.address()}/identity-service`

/**
 * The keys of `results` are what the page looks up after an answer: the verdict of the pressed
 * button, or 'EXPIRED'. They must match the `data-verdict` values of the buttons.
 */
const wordsIn = {
  ru: {
    title: 'Сервис проверки личности',
    intro: 'Здесь настоящий сервис попросил бы паспорт и селфи.',
    pass: 'Пройти проверку',
    blur: 'Показать нечёткое фото',
    fail: 'Не пройти проверку',
    results: {
      SUCCESS: 'Проверка пройдена',
      RETRY: 'Попробуйте ещё раз',
      FAILED: 'Проверка не пройдена',
      EXPIRED: 'Срок действия токена истёк',
    },
  },
  en: {
    title: 'Identity service',
    intro: 'Here the real service would ask for a passport and a selfie.',
    pass: 'Pass the check',
    blur: 'Show a blurred photo',
    fail: 'Fail the check',
    results: {
      SUCCESS: 'The check is passed',
      RETRY: 'Try again',
      FAILED: 'The check is not passed',
      EXPIRED: 'The token has expired',
    },
  },
}
/**
 * Taken from the English texts; the Russian ones need the same keys to be accepted by `pageOf`.
 */
type Words = (typeof wordsIn)['en']

/** Inside a page it gets its token by message; the stand-in of the phone's plug-in puts it behind the "#". */
const pageOf = (words: Words) => `
<p>${words.intro}</p>
<button data-verdict="SUCCESS">${words.pass}</button>
<button data-verdict="RETRY">${words.blur}</button>
<button data-verdict="FAILED">${words.fail}</button>
<p role="status"></p>
<script>
  const texts = ${JSON.stringify(words.results)}
  const tell = (type) => parent.postMessage({ type }, '*')
  const show = (text) => (document.querySelector('[role=status]').textContent = text)
  let token = location.hash.slice(1)
  let waiting

  async function send(verdict) {
    const response = await fetch('/identity-service/verdict', { method: 'POST', body: JSON.stringify({ token, verdict }) })
    const isTaken = (await response.text()) === 'OK'
    show(texts[isTaken ? verdict : 'EXPIRED'])
    if (!isTaken) waiting = verdict
    tell(isTaken ? 'status-changed' : 'token-expired')
  }

  addEventListener('message', ({ source, data }) => {
    if (source !== parent || !data.token) return
    token = data.token
    if (waiting) send(waiting)
    waiting = undefined
  })
  addEventListener('click', ({ target }) => target.dataset.verdict && send(target.dataset.verdict))
  if (!token) tell('ready')
</script>`

/**
 * The client asks for a token, the page posts it back with a verdict, and the token in the
 * customer's case joins the two: the verdict handler is given no customer and has to find one by
 * it.
 */
export const identityService = {
  queries: {
    'verification.getToken': ({ customer }: Call) => {
      const { data } = customer
      // A payment may send a customer here of whom nothing was demanded.
      data['verificationType'] = 'CUSTOMER_VERIFICATION_SERVICE'
      // Only 'NONE' moves on, so a token fetched again after 'RETRY' leaves that verdict standing.
      if (data['verificationStatus'] === 'NONE') data['verificationStatus'] = 'STARTED'
      // Overwrites the token before it. A page that still holds the old one is told 'EXPIRED',
      // keeps its verdict waiting and sends it again once a new token arrives by message.
      const token = (caseOf(customer).token = randomUUID())
      // The mask is given only at the level that `demand` sets for the way 'purse'.
      return { token, purseMask: data['verificationLevel'] === 'PURSE_CHECK' ? '2200 **** **** 4417' : null }
    },
  },
  outside: {
    'GET /identity-service': ({ language }) =>
      outsidePage(wordsIn[language].title, pageOf(wordsIn[language]), language),
    'POST /identity-service/verdict': async ({ world, body }) => {
      // If no record can be read, the token stays undefined and the answer is 'EXPIRED'.
      const { token, verdict } = parseRecord((await body()).toString()) ?? {}
      // Customers without a token hold undefined, so without the test of `token` a request that
      // lacks one would match the first of them.
      const customer = world.customers.all.find((known) => token && caseOf(known).token === token)
      if (!customer) return new Content('text/plain', 'EXPIRED')
      // Whatever is neither 'SUCCESS' nor 'RETRY' counts as 'FAILED'. The token is kept, so the
      // same page can try again.
      decide(customer, verdict === 'SUCCESS' || verdict === 'RETRY' ? verdict : 'FAILED')
      return new Content('text/plain', 'OK')
    },
  },
} satisfies Area
