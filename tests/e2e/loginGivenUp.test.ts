/*
 * Checks that a login which a visitor starts and then gives up does not leave the account open for
 * whoever uses the page next. The table of ways holds the steps of each login up to its deciding
 * request; one shared test breaks that request or its answer, moves to another page and expects a
 * guest there. The tests after it cover a record that comes late, a forgotten PIN, the Back key
 * over a dialog and a second tab. Failures are injected through the backend's mishaps, and its
 * journal tells which requests arrived.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, it } from 'vitest'
import { timeBasedCode } from '../../backend/entrance/codes'
import { singleSignOn } from '../../backend/entrance/singleSignOn'
import { useApp } from './app'
import { button, enterCode, logIn, sendCode, submit, tapPin, typeLogin } from './logIn'
import { fillInRegistration } from './steps'

const app = useApp()
const secret = 'ZARNDEMOZARNDEMO'
/** Another one for each registration, since the server may have made the account of the last. */
let newcomerPhone = 9161234500

beforeEach(() => {
  const { customers } = app.backend.world
  // The rows below count on this: 1000002 is asked for a PIN at login, and 1000003, without a PIN,
  // for a time-based code.
  Object.assign(customers.find('1000002')!, { pinCode: { code: '135790', askedAtLogin: true } })
  Object.assign(customers.find('1000003')!, { pinCode: null, twoFactor: { secret, reserveKeys: [] } })
  // One of the ways turns single sign-on on in the shared backend and does not turn it off again.
  singleSignOn(app.backend.world).isOn = false
})

const goTo = (page: Page, to: string) => app.dispatch(page, 'REDIRECT', { to })
const savedOnPhone = (page: Page) => page.evaluate(() => window.phonePlugins!.keyStore!.get('authData'))
const count = (name: string) => app.backend.journal.latest.filter(({ operation }) => operation === name).length
const isGuest = (page: Page) => page.getByRole('banner').getByText('Войти').waitFor()

/** Until the server has heard of each logout that is owed. */
async function refreshSettings(page: Page) {
  app.backend.journal.clear()
  const refresh = () => app.dispatch(page, 'SYNC_STORE_STATE', { silent: true })
  // Every poll sends one more refresh, and the wait ends when at least three settings requests
  // have reached the server.
  await expect.poll(() => refresh().then(() => count('getRootSettings'))).toBeGreaterThan(2)
}

/**
 * Sends the fingerprint login without a tap of its own: opening /login after the logout is enough.
 * The balance in the banner is awaited first, because there must be an open account to leave.
 */
async function logOut(page: Page) {
  await page.getByRole('banner').getByText('₽').waitFor()
  await goTo(page, '/profile')
  await button(page, 'Выйти').click()
  await isGuest(page)
  await goTo(page, '/login')
}

/** Each way in: what comes before the request that opens the account, and the tap that sends it. */
const ways = [
  {
    way: 'a password',
    operation: 'doLogin',
    prepare: (page: Page) => typeLogin(page, '1000007'),
    send: submit,
  },
  {
    way: 'a PIN',
    operation: 'doLoginPinCode',
    async prepare(page: Page) {
      await logIn(page, '1000002')
      await page.locator('.pin-input').waitFor()
    },
    send: (page: Page) => tapPin(page, '135790'),
  },
  {
    way: 'a code',
    operation: 'doLoginG2sv',
    async prepare(page: Page) {
      await logIn(page, '1000003')
      await page.locator('input[name=code]').waitFor()
    },
    // The code is computed at the moment of sending and by the server's clock, since it holds only
    // for a short time.
    send: (page: Page) => sendCode(page, timeBasedCode(secret, app.backend.world.now())),
  },
  {
    way: 'a finger',
    operation: 'doLoginFingerprint',
    async prepare(page: Page) {
      await page.evaluate(() => {
        const fingerprint = {
          isAvailable: async () => true,
          registerSecret: async () => {},
          loadSecret: async () => '',
        }
        Object.assign(window.phonePlugins!, { fingerprint })
      })
      // The plugin must be there before this login, after which the page offers to turn the
      // fingerprint on.
      await logIn(page, '1000007')
      await button(page, 'Включить').click()
      await button(page, 'Закрыть').last().click()
    },
    send: logOut,
  },
  {
    way: 'single sign-on',
    operation: 'doLoginCas',
    async prepare(page: Page) {
      singleSignOn(app.backend.world).isOn = true
      await page.reload()
      await typeLogin(page, '1000007')
    },
    send: submit,
  },
  {
    way: 'a registration',
    operation: 'doRegistration',
    async prepare(page: Page) {
      await button(page, 'Зарегистрироваться').click()
      // Raised before use: the first run registers 9161234501 and the second 9161234502. The
      // sending step reads the same variable to find the code.
      const phone = String((newcomerPhone += 1))
      const email = `${phone}@example.test`
      await fillInRegistration(page, { phone, email, password: 'Fresh-5678', birthDate: '01021990' })
      await button(page, 'Зарегистрироваться').click()
      await page.getByRole('heading', { name: 'Проверка номера' }).waitFor()
    },
    send: (page: Page) => enterCode(page, app.backend.world.outbox.latest(`+7${newcomerPhone}`)?.code),
  },
]

// Six ways and two losses make twelve tests: 'offline' fails before the server hears anything,
// 'lost' after it may have opened a session.
it.each(
  ways.flatMap((way) => [
    { ...way, lost: 'request', kind: 'offline' as const },
    { ...way, lost: 'answer', kind: 'lost' as const },
  ]),
)('opens nobody’s account to the next visitor when the $lost of $way was lost and its page left', async (given) => {
  app.expectComplaint(/ERR_EMPTY_RESPONSE|ERR_CONNECTION|ERR_CONTENT_LENGTH/)
  const { mishaps } = app.backend
  const page = await app.open({ path: '/login', isPlain: true })
  await given.prepare(page)
  // Taken before the deciding request, so that the comparison at the end shows whether the
  // abandoned login left anything in the key store.
  const saved = await savedOnPhone(page)
  mishaps.add({ kind: given.kind, operation: given.operation })
  await given.send(page)
  await button(page, 'Повторить').waitFor({ timeout: 20_000 })

  await goTo(page, '/live')
  await page.waitForURL(/#\/live/)
  mishaps.clear()
  await button(page, 'Повторить').click()
  await refreshSettings(page)
  await isGuest(page)
  // The journal was cleared inside refreshSettings, so this tells that no login is being repeated
  // while the settings are fetched.
  expect(count(given.operation)).toBe(0)
  expect(await savedOnPhone(page)).toBe(saved)
})

it('opens no account whose customer has left before their record came', async () => {
  const { mishaps } = app.backend
  const page = await app.open({ path: '/login', isPlain: true })
  await typeLogin(page, '1000007')
  // As from a server that takes no batches: the record is asked for again, alone.
  const refusal = { errors: [{ extensions: { errorCode: 'ACCESS_DENIED', message: 'No' } }] }
  mishaps.add({ kind: 'answer', operation: 'getUserData', times: 1, answer: refusal })
  // Three seconds leave time to move to /live while the record is still on its way.
  mishaps.add({ kind: 'slow', operation: 'getUserData', ms: 3_000 })
  await submit(page)
  await expect.poll(() => count('doLogin'), { timeout: 10_000 }).toBe(1)

  await goTo(page, '/live')
  await page.waitForURL(/#\/live/)
  await expect.poll(() => count('getUserData'), { timeout: 10_000 }).toBe(1)
  await refreshSettings(page)
  await isGuest(page)
})

it('opens no account whose customer has lost the answer to the PIN, called it forgotten and left', async () => {
  app.expectComplaint(/ERR_EMPTY_RESPONSE|ERR_CONTENT_LENGTH/)
  const page = await app.open({ path: '/login', isPlain: true })
  await logIn(page, '1000002')
  // The server gets the PIN and only its answer is lost, so a session may exist that the page
  // knows nothing of.
  app.backend.mishaps.add({ kind: 'lost', operation: 'doLoginPinCode' })
  await tapPin(page, '135790')
  await page.getByRole('alert').getByRole('button', { name: 'Закрыть' }).click({ timeout: 20_000 })
  app.backend.mishaps.clear()
  await button(page, 'Забыли PIN-код?').click()
  await page.waitForURL(/#\/pin\/restore/)

  await goTo(page, '/live')
  await page.waitForURL(/#\/live/)
  await refreshSettings(page)
  await isGuest(page)
  expect(await page.getByRole('banner').getByText('₽').count()).toBe(0)
  // A logout must have gone to the server to end that session.
  expect(count('logout')).toBeGreaterThan(0)
})

it('goes on with a login when the Back key closes a dialog over its page', async () => {
  const page = await app.open({ path: '/live', isPlain: true })
  await page.getByRole('banner').getByText('Войти').click()
  await typeLogin(page, '1000007')
  app.backend.mishaps.add({ kind: 'slow', operation: 'doLogin', ms: 2_000 })
  await submit(page)
  await app.dispatch(page, 'API_ERROR', { error: new Error('No') })
  await page.getByRole('dialog').waitFor()
  await page.evaluate(() => history.back())
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await page.getByRole('banner').getByText('₽').waitFor()
  expect(count('doLogin')).toBe(1)
})

it('ends no login of another tab with one that was given up here', async () => {
  app.expectComplaint(/ERR_EMPTY_RESPONSE/)
  const page = await app.open({ path: '/login', isPlain: true })
  await typeLogin(page, '1000007')
  app.backend.mishaps.add({ kind: 'offline', operation: 'doLogin' })
  await submit(page)
  await button(page, 'Повторить').waitFor({ timeout: 20_000 })
  app.backend.mishaps.clear()
  // Both tabs belong to one browser context and so share cookies and storage; a logout sent by the
  // first could end the session of the second.
  const tab = await page.context().newPage()
  await tab.goto(`${app.address}/#/login`)
  await logIn(tab, '1000008')
  await tab.getByRole('banner').getByText('₽').waitFor()

  await goTo(page, '/live')
  await page.waitForURL(/#\/live/)
  await refreshSettings(page)
  await page.getByRole('banner').getByText('₽').waitFor()
  expect(count('logout')).toBe(0)
})
