/*
 * Tests a running back end over real HTTP and WebSocket connections, with the client's own request
 * functions doing the asking. Every test gets a fresh back end on its own address and a clock that
 * moves only when the test moves it. A Visitor carries the cookie from one request to the next, so
 * the steps of a login belong together as long as they use the same visitor. Refusals arrive as
 * thrown errors that carry the fields of the answer, which is why many checks look at rejections.
 * Mishaps are set either through the control routes or directly on the back end.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import {
  doLogin,
  doLoginG2sv,
  doLoginPinCode,
  getBalance,
  getBanners,
  getNavigationConfig,
  getNotifications,
  getFAQCategories,
  getTranslations,
  getUserData,
  logout,
  subscriptionDocuments,
} from '@/api'
import { timeBasedCode } from './entrance/codes.ts'
import { Backend } from './server.ts'
import { Visitor } from './testVisitor.ts'

let backend: Backend
let origin: string
let now: number

beforeEach(async () => {
  now = Date.now()
  // A function and not a value, so that the back end sees it when a test moves `now`.
  backend = new Backend({ now: () => now })
  origin = await backend.listen()
})
// The result is handed to the runner, which waits if it is a promise, so one back end is closed
// before the next one starts.
afterEach(() => backend.close())

/**
 * Serves as the test of a session too: without one it rejects with 'ACCESS_DENIED'.
 */
const nameOf = async (visitor: Visitor) =>
  (await getUserData(visitor, ({ queries }) => queries.customer.getUserData, { options: {} })).customerData?.fullName
const enterPin = (visitor: Visitor, pinCode: string) =>
  doLoginPinCode(visitor, ({ mutations }) => mutations.auth.loginPinCode, { options: { pinCode } })
const enterCode = (visitor: Visitor, tfaCode: string) =>
  doLoginG2sv(visitor, ({ mutations }) => mutations.auth.loginG2sv, {
    options: { tfaCode, tfaFailCount: 0, tfaLoginDuration: 60 },
  })

describe('logging in', () => {
  it.each([
    ['1000001', undefined],
    ['+7 912 000-00-01', undefined],
    ['79120000001', undefined],
    ['C1@example.test', undefined],
    ['1000009', 'LOGIN_BY_ACCOUNT_FAILED'],
    ['N/A', 'LOGIN_BY_ACCOUNT_FAILED'],
    ['1000002', 'PIN_CODE_VERIFICATION_NEEDED'],
    ['1000003', 'G2SV_REQUIRED'],
    ['1000004', 'CAPTCHA_NEEDED'],
  ])('as %s ends with %s', async (username, errorCode) => {
    const visitor = new Visitor(origin)
    // `logIn` resolves to undefined, so success matches the rows with undefined, and a refusal is
    // reduced to its code.
    const outcome = await visitor.logIn(username).catch((refusal: { errorCode: string }) => refusal.errorCode)
    expect(outcome).toBe(errorCode)
    // Asked separately, because a refusal must not leave a session behind: '1000002' is told that
    // a PIN code is needed and must still be nobody here.
    const isLoggedIn = await nameOf(visitor).then(Boolean, () => false)
    expect(isLoggedIn).toBe(!errorCode)
  })

  it('ends with a PIN code where the customer has one; three wrong ones in a row cost a minute', async () => {
    const visitor = new Visitor(origin)
    // Even the right PIN code is worth nothing before the password step.
    await expect(enterPin(visitor, '135790')).rejects.toMatchObject({ errorCode: 'ACCESS_DENIED' })
    // The refusal is expected, as it asks for the PIN code; the visitor keeps its cookie for the
    // next step.
    await visitor.logIn('1000002').catch(() => {})
    // The third wrong code is itself answered with the ban, not the attempt after it.
    for (const errorCode of ['INVALID_PIN_CODE', 'INVALID_PIN_CODE', 'PIN_CODE_IS_BANNED']) {
      await expect(enterPin(visitor, '000000')).rejects.toMatchObject({ errorCode })
    }
    // The right code is refused as well during the ban. The end can be compared exactly because
    // the clock stands still.
    await expect(enterPin(visitor, '135790')).rejects.toMatchObject({
      errorCode: 'PIN_CODE_IS_BANNED',
      bannedUntil: new Date(now + 60_000).toISOString(),
    })
    // Lands exactly on `bannedUntil`, so the ban must be over at that very moment. The password
    // step still holds, as nobody logs in again.
    now += 60_000
    await enterPin(visitor, '135790')
    expect(await nameOf(visitor)).toBe('Верстов Тихон Игнатьевич')
  })

  it('ends with the code of an authenticator app, or with a reserve key that works once', async () => {
    // The published example of the algorithm.
    expect(timeBasedCode('GEZDGNBVGY3TQOJQGEZDGNBVGY3TQOJQ', 59_000)).toBe('287082')

    const visitor = new Visitor(origin)
    // Each try begins with the password again. Only the refusal of that step is swallowed; one
    // from `enterCode` reaches the caller.
    const logInWith = async (code: string) => {
      await visitor.logIn('1000003').catch(() => {})
      await enterCode(visitor, code)
    }
    // Worked out for the same moment that the back end takes for now.
    await logInWith(timeBasedCode('ZARNDEMOZARNDEMO', now))
    // The reserve key must pass here first, or the refusal below would not show that it was used
    // up.
    await logInWith('11112222')
    await expect(logInWith('11112222')).rejects.toMatchObject({ errorCode: 'INVALID_G2SV_CODE' })
  })

  it('takes each answer of the captcha page once', async () => {
    const visitor = new Visitor(origin)
    const page = (await visitor.send('GET', '/iframe-widgets/captcha')).text
    // The answer stands in the script of the page. If the page changed its wording, this would be
    // undefined and the first login would fail.
    const captchaAnswer = /captchaResponse: '([^']+)'/.exec(page)?.[1]
    const options = { username: '1000004', password: 'Pass-1234', captchaAnswer }
    // Both calls send the same options, so the spent answer is all that can make the second one
    // fail.
    const logIn = () => doLogin(visitor, ({ mutations }) => mutations.auth.login, { options })
    await logIn()
    await expect(logIn()).rejects.toMatchObject({ errorCode: 'INVALID_CAPTCHA', captchaType: 'RECAPTCHA' })
  })

  it('lasts until logout, and a made-up cookie is nobody', async () => {
    const visitor = new Visitor(origin)
    await visitor.logIn('1000001')
    expect(await nameOf(visitor)).toBeTruthy()
    await logout(visitor, ({ mutations }) => mutations.auth.logout)
    await expect(nameOf(visitor)).rejects.toMatchObject({ errorCode: 'ACCESS_DENIED' })
    // Everything from the first "=" is replaced, so the cookie keeps its name and gets an account
    // number as its value. That number must not pass for a session.
    visitor.cookie = visitor.cookie?.replace(/=.*/, '=1000001')
    await expect(nameOf(visitor)).rejects.toMatchObject({ errorCode: 'ACCESS_DENIED' })
  })
})

describe('what visitors see', () => {
  it('is in the language that they ask for, with addresses of this back end', async () => {
    for (const [language, word, name, caption] of [
      ['ru_RU', 'Играть', 'Беннет Марлоу', 'Главная'],
      ['en_US', 'Play', 'Marlowe Bennet', 'Home'],
    ] as const) {
      // The language goes out as a header with each request of this visitor.
      const visitor = new Visitor(origin, language)
      await visitor.logIn('1000005')
      // An English account is answered in English whatever it asks for.
      backend.world.customers.find('1000005')!.data['language'] = 'ru'
      const { translations } = await getTranslations(
        visitor,
        ({ queries }) => queries.system.getTranslationBundleByKeys,
        { options: { keys: ['BUTTON_PLAY', 'UNHEARD_OF'] } },
      )
      // The unknown key is left out of the answer, not returned with an empty value.
      expect(translations).toEqual([{ key: 'BUTTON_PLAY', value: word }])
      expect(await nameOf(visitor)).toBe(name)
      const { navigation } = await getNavigationConfig(visitor, ({ queries }) => queries.system.getNavigation)
      // The navigation is JSON inside a string. An empty object matches any entry, but the lengths
      // of the arrays must agree: five entries at the bottom, three at the side.
      expect(JSON.parse(navigation ?? '')).toMatchObject({
        BOTTOM_NAVIGATION: [{ caption }, {}, {}, {}, {}],
        // The only content of the side menu.
        SIDEBAR_LEFT_TAB_NAVIGATION: [{}, {}, {}],
      })
    }

    // These visitors have not logged in, so banners must be there for guests too.
    const { bannerGroups } = await getBanners(new Visitor(origin), ({ queries }) => queries.banners.getBanners)
    const address = bannerGroups?.[0]?.banners?.[0]?.content?.image?.x2
    expect(address).toBe('/pictures/gift.svg')
    const tile = bannerGroups?.[0]?.banners?.[0]?.content?.bgImage?.src ?? ''
    // The address is put straight after the origin, so it has to be a path on this back end, and
    // the picture behind it must really be served.
    expect((await new Visitor(origin).send('GET', tile)).text).toContain('<stop stop-color="#17864B"/>')
  })

  it('makes no client change its language where everybody is answered in English', async () => {
    // Set after the start, so it has to take effect on a back end that is already running.
    backend.language = 'en'
    const visitor = new Visitor(origin)
    await visitor.logIn('1000001')
    const record = await getUserData(visitor, ({ queries }) => queries.customer.getUserData, { options: {} })
    // The record's own language stays 'ru'; only the tag tells that the answers are in English.
    expect(record.customerData).toMatchObject({ language: 'ru', userLanguageTag: 'en_US' })
  })

  it('comes page by page when there is much of it', async () => {
    const visitor = new Visitor(origin)
    // The login of this customer is always refused at first, and the PIN code is entered in answer
    // to that.
    await visitor.logIn('1000002').catch(() => enterPin(visitor, '135790'))
    const page = (offset: number) =>
      getNotifications(visitor, ({ queries }) => queries.frontNotifications.getNotifications, {
        options: { unread: false, types: ['ALCR_NOTIFICATION'], limit: 50, offset } as never,
      })
    const [first, second] = [await page(0), await page(50)]
    // Of 78 notifications the first page brings 50 and says where the next begins; the second
    // brings the other 28, and null ends the list.
    expect([first.items.length, first.next]).toEqual([50, { limit: 50, offset: 50 }])
    expect([second.items.length, second.next]).toEqual([28, null])
  })
})

describe('the socket', () => {
  // A visitor who has not logged in has no cookie and sends an empty one.
  const open = async ({ cookie = '' }: Visitor) => {
    const socket = new WebSocket(`${origin.replace('http', 'ws')}/subscriptions`, { headers: { cookie } })
    const messages: Record<string, unknown>[] = []
    // Listens before the connection is open, so that no early message is missed.
    socket.on('message', (data: Buffer) => messages.push(JSON.parse(data.toString()) as Record<string, unknown>))
    await new Promise((resolve) => socket.once('open', resolve))
    const send = (message: object | string) =>
      socket.send(typeof message === 'string' ? message : JSON.stringify(message))
    // Answered with 'connection_ack' and 'ka', the first two messages on each socket. That is why
    // later checks skip two.
    send({ type: 'connection_init', payload: {} })
    return { socket, messages, send }
  }
  // The name of the subscription doubles as its id, by which an answer can be matched to it.
  const start = (id: keyof typeof subscriptionDocuments) => ({
    type: 'start',
    id,
    payload: { query: subscriptionDocuments[id], variables: {} },
  })

  it('brings a customer each change of the balance, and nobody else', async () => {
    const [owner, other, guest] = [new Visitor(origin), new Visitor(origin), new Visitor(origin)]
    await owner.logIn('1000001')
    await other.logIn('1000005')
    const sockets = [await open(owner), await open(other), await open(guest)]
    for (const { send } of sockets) send(start('onBalanceChange'))
    // Two greetings and then the error that refuses the guest's subscription.
    await expect.poll(() => sockets[2]?.messages.length).toBe(3)

    const before = await getBalance(owner, ({ queries }) => queries.finance.getBalance)
    await owner.send('POST', '/backend/balance', { login: '1000001', amount: 0.1 })
    await owner.send('POST', '/backend/balance', { login: '1000001', amount: 0.2 })
    // Two greetings and one message for each of the two changes.
    await expect.poll(() => sockets[0]?.messages.length).toBe(4)
    const pushed = sockets[0]?.messages.slice(2).map(({ payload }) => payload)
    // Compared without tolerance, so adding 0.1 and then 0.2 must leave no floating-point
    // remainder.
    expect(pushed).toEqual(
      [12_480.6, 12_480.8].map((availableBalance) => ({
        data: { onBalanceChange: { date: expect.any(Number), walletTypeId: 'MAIN', availableBalance } },
      })),
    )
    // Clients only take a balance that is newer than theirs, even when the clock stands still.
    const after = await getBalance(owner, ({ queries }) => queries.finance.getBalance)
    expect(after).toMatchObject({ balance: 12_480.8 })
    // More than one above the old stamp: two changes at the same moment must each move it on.
    expect(after.lastModifiedAt).toBeGreaterThan((before.lastModifiedAt ?? 0) + 1)

    // This customer subscribed as well and has a session, so silence after the greetings shows
    // that changes go to their owner alone.
    expect(sockets[1]?.messages.map(({ type }) => type)).toEqual(['connection_ack', 'ka'])
    expect(sockets[2]?.messages.at(-1)).toMatchObject({ type: 'error', id: 'onBalanceChange' })
  })

  it('names what it cannot take, and can be dropped', async () => {
    const { socket, messages, send } = await open(new Visitor(origin))
    // Sent as it stands, so it is not JSON. The socket has to survive it, or the next message
    // would get no answer.
    send('nonsense')
    send({ type: 'start', id: 'x', payload: { query: 'subscription x { unheardOf }' } })
    await expect.poll(() => messages.slice(2)).toMatchObject([{ type: 'connection_error' }, { type: 'error', id: 'x' }])
    // Prepared before the mishap, since the socket might otherwise close unnoticed.
    const closed = new Promise((resolve) => socket.once('close', resolve))
    backend.mishaps.add({ kind: 'socket-dropped' })
    await closed
  })
})

describe('a mishap', () => {
  // A plain route outside GraphQL; its answer reads like "200 1700000000000".
  const askTime = async (visitor: Visitor) => {
    const { status, text } = await visitor.send('GET', '/api-2/time')
    return `${status} ${text}`
  }
  const ask = (visitor: Visitor) =>
    getTranslations(visitor, ({ queries }) => queries.system.getTranslationBundleByKeys, { options: { keys: [] } })

  // The clock has 13 digits, of which a malformed answer keeps 6. 'offline' breaks off before an
  // answer and 'lost' in the middle of one, which Node reports in different words. The last mishap
  // is bound to an operation and must leave this route alone.
  it.each([
    [{ kind: 'http503' }, /^503 <h1>/],
    [{ kind: 'malformed' }, /^200 \d{6}$/],
    [{ kind: 'offline' }, /socket hang up/],
    [{ kind: 'lost' }, /aborted/],
    [{ kind: 'http502', operation: 'getTranslations' }, /^200 \d{13}$/],
  ])('%o strikes until it is cleared', async (mishap, outcome) => {
    const visitor = new Visitor(origin)
    await visitor.send('POST', '/backend/mishaps', mishap)
    // Asked twice, because a mishap without `times` must not wear off after the first request.
    for (let times = 0; times < 2; times++) {
      // A broken connection is turned into its message, so that one pattern can check answers and
      // failures alike.
      expect(await askTime(visitor).catch((error: Error) => error.message)).toMatch(outcome)
    }
    // The control route has to get through even while everything else is cut off.
    await visitor.send('DELETE', '/backend/mishaps')
    expect(await askTime(visitor)).toMatch(/^200 \d{13}$/)
  })

  it('can decide the answer of one operation and leave its neighbours alone', async () => {
    const visitor = new Visitor(origin)
    const answer = { errors: [{ message: 'refused', extensions: { errorCode: 'SERVICE_SUSPENDED' } }] }
    await visitor.send('POST', '/backend/mishaps', { kind: 'answer', operation: 'getTranslations', times: 1, answer })
    await expect(ask(visitor)).rejects.toMatchObject({ errorCode: 'SERVICE_SUSPENDED' })
    // The mishap was good for one use, so the same question now gets its ordinary answer.
    expect(await ask(visitor)).toEqual({ translations: [] })
  })

  it('can take out of an answer all that may be null', async () => {
    const visitor = new Visitor(origin)
    await visitor.send('POST', '/backend/mishaps', { kind: 'nulls', operation: 'getFAQCategories', times: 1 })
    const askQuestions = () => getFAQCategories(visitor, ({ queries }) => queries.faq.getCategories)
    // The nulls come first and the real list second, which shows that the mishap has not touched
    // the data itself.
    expect(await askQuestions()).toEqual({ categories: null })
    expect(await askQuestions()).toEqual({ categories: expect.any(Array) })
  })

  it('that nobody knows is refused with the list of those that there are', async () => {
    const { status, text } = await new Visitor(origin).send('POST', '/backend/mishaps', { kind: 'flood' })
    expect([status, text]).toEqual([400, expect.stringContaining('slow, offline')])
  })

  it('lets a slow request of one customer do nothing to the next', async () => {
    const visitor = new Visitor(origin)
    await visitor.logIn('1000001')
    backend.mishaps.add({ kind: 'slow', operation: 'logout', ms: 100, times: 1 })
    // Left without await on purpose: it has to be under way while the next customer logs in.
    const late = logout(visitor, ({ mutations }) => mutations.auth.logout, {})
    // A mishap with `times: 1` leaves the list once it is used, so an empty list means that the
    // logout has reached the back end and is being held up.
    await vi.waitFor(() => expect(backend.mishaps.all).toEqual([]))
    await visitor.logIn('1000008')
    const name = await nameOf(visitor)
    // Without this wait the last check could run before the logout had done its work.
    await late
    // The logout may end only the session with which it was sent. Its answer must not spoil the
    // visitor's cookie either, as the visitor takes over whatever cookie an answer sets.
    expect(await nameOf(visitor)).toBe(name)
  })

  it('can end every session', async () => {
    const visitor = new Visitor(origin)
    await visitor.logIn('1000001')
    backend.mishaps.add({ kind: 'session-ended' })
    // The visitor still sends its cookie, so the refusal comes from the back end having dropped
    // the session.
    await expect(nameOf(visitor)).rejects.toMatchObject({ errorCode: 'ACCESS_DENIED' })
  })
})
