/*
 * Takes customers through the login page in a browser: by phone, account number, e-mail, saved
 * password, single sign-on and fingerprint. Each test checks the screen, and where it matters also
 * the journal of the back end and the key store of the phone, to tell how often a login was sent
 * and what was saved. One app serves the whole file, so a test that changes a customer or switches
 * single sign-on on puts that back when it finishes. A restart goes through a blank page with the
 * session ended, which leaves the saved data as the one thing that the next start can use.
 */
import type { Page } from 'playwright-core'
import { describe, expect, it, onTestFinished } from 'vitest'
import { singleSignOn } from '../../backend/entrance/singleSignOn'
import { useApp } from './app'
import { logIn, password, passwordField, submit, typeLogin } from './logIn'
import { holdPages, holdRequests } from './steps'

const app = useApp()
/**
 * What the password field shows in place of a saved password. The real one is not put into the
 * field, and the same seven characters typed by hand are an ordinary wrong password.
 */
const mask = '*******'

/**
 * Returns a function because expect.poll has to read the address anew at each try. The hash
 * #/profile becomes /profile.
 */
const pathOf = (page: Page) => () => new URL(page.url()).hash.slice(1)
const loginField = (page: Page) => page.locator('.login form input').first()
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * Gives the saved text, or null when there is nothing under this key. It is read in the page, so a
 * document of the application must be open.
 */
const savedOnPhone = (page: Page) => page.evaluate(() => window.phonePlugins!.keyStore!.get('authData'))
/** How often the server has been asked in this test, refusals included. */
const count = (name: string) => app.backend.journal.latest.filter(({ operation }) => operation === name).length

/**
 * The dollar sign matters: every page of the application has #/ in its address, and only the home
 * page ends there.
 */
const expectHome = (page: Page) => page.waitForURL(/#\/$/)

/** The next start of the application, by a guest. */
async function restart(page: Page) {
  // The blank page ends the running document, so the next goto is a full start and not a mere
  // change of hash. The session is ended in between, while no open page can react to it.
  await page.goto('about:blank')
  app.backend.mishaps.add({ kind: 'session-ended' })
  await page.goto(`${app.address}/#/login`)
}

async function openWithSavedLogin(login: string) {
  const page = await app.open({ path: '/login' })
  await logIn(page, login)
  await expectHome(page)
  await restart(page)
  // The saved login is read after the page has opened, so a test that went on at once could still
  // find an empty field.
  await expect.poll(() => passwordField(page).inputValue()).toBe(mask)
  return page
}

// Shows the form in which a login is saved: 9120000001 gets +7 in front, while account numbers and
// e-mail addresses stay as typed.
it.each([
  { customer: '1000001', login: '9120000001', saved: '+79120000001' },
  { customer: '1000006', login: '1000006', saved: '1000006' },
  { customer: '1000007', login: 'c7@example.test', saved: 'c7@example.test' },
  { customer: '1000008', login: '1000008', saved: '1000008' },
])('lets $customer in as $login, to the page that they wanted', async ({ customer, login, saved }) => {
  const page = await app.open({ path: '/profile' })
  await logIn(page, login)
  await page.waitForURL(/#\/profile$/)
  // The address alone would not tell who is in. The journal names the customer for whom the data
  // were asked.
  expect(app.backend.journal.latest.find(({ operation }) => operation === 'getUserData')?.customer).toBe(customer)
  await expect.poll(() => savedOnPhone(page)).toBe(JSON.stringify({ login: saved, password }))
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(password)
})

it('logs one in once who taps again while the next page is loaded', async () => {
  const page = await app.open({ path: '/profile' })
  await typeLogin(page, '1000007')
  // Held from after the form is filled, so that the login page itself loads as usual and just the
  // page after it is late.
  const release = await holdPages(page)
  await submit(page)
  await page.waitForFunction(() => localStorage.getItem('duv2_login_active-tab'))
  // Dispatched, since an ordinary click would wait for a button that can be pressed. The event
  // arrives even if the form is already locked.
  await page.locator('.login').getByRole('button', { name: 'Войти' }).dispatchEvent('click')
  release()
  await page.waitForURL(/#\/profile$/)
  expect(count('doLogin')).toBe(1)
})

it('lets one who is in leave the login page although the next one could not be loaded', async () => {
  app.expectComplaint(/ERR_FAILED/)
  const page = await app.open({ path: '/login' })
  await typeLogin(page, '1000007')
  // Blocked once the login page is there and filled in. The login itself still goes through, and
  // what fails is the code of the next page.
  await page.route('**/assets/**', (route) => route.abort())
  await submit(page)
  await page.getByRole('alert').getByRole('button', { name: 'Закрыть' }).click()
  await page.unroute('**/assets/**')
  await page.locator('.top-bar button').first().click()
  await expectHome(page)
  // Still one: the customer left by the button of the top bar and did not have to log in again.
  expect(count('doLogin')).toBe(1)
})

it('saves the login of 1000005 before the application starts anew in English', async () => {
  const page = await app.open({ path: '/login' })
  await typeLogin(page, 'c5@example.test')
  // The wait for the load has to begin before Enter is pressed, or a quick restart could be
  // missed.
  await Promise.all([page.waitForEvent('load'), passwordField(page).press('Enter')])
  // Read once, without polling: at the load of the new document the login must already be saved.
  // Saving it later could be cut off by the restart.
  expect(await savedOnPhone(page)).toContain('c5@example.test')
})

it('speaks Russian again when an English customer has logged out', async () => {
  const page = await app.open({ path: '/profile', customer: '1000005' })
  await button(page, 'Log out').click()
  await expectHome(page)
  await page.getByRole('banner').getByText('Войти').waitFor()
  // Polled, because the texts change some time after the logout. The match result is looked for in
  // Russian as well, since a page still without its events would also contain no English.
  await expect.poll(() => page.locator('body').innerText()).not.toMatch(/Log in|Home|Football|Match result/i)
  await page.getByText('Исход матча').first().waitFor()
})

it('opens the page that a guest wanted also when the application starts anew in English', async () => {
  const page = await app.open({ path: '/deposits' })
  await passwordField(page).waitFor()
  // The next page is slower than the change of the language.
  const release = await holdPages(page)
  // Listens before the login is sent. The held page is released after the new start has been
  // requested, which fixes the order that this test is about.
  const newStart = page.waitForRequest((request) => request.isNavigationRequest())
  await logIn(page, '1000005')
  await newStart
  release()
  await page.getByText('Deposit').first().waitFor()
  expect(pathOf(page)()).toBe('/deposits')
})

it('asks 1000004 for a captcha, and sends its answer only with the attempt that has asked', async () => {
  const page = await app.open({ path: '/login' })
  await logIn(page, '1000004')
  const notRobot = page.frameLocator('iframe').getByRole('button')
  await notRobot.waitFor()
  await page.getByRole('dialog').getByRole('button', { name: 'Закрыть' }).click()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  // The form still holds what was typed, so the second attempt needs no new input. It must ask for
  // a captcha of its own.
  await submit(page)
  await notRobot.click()
  await expectHome(page)
  // The first attempt is asked for a captcha, which is closed. The second is asked again, and its
  // answer goes out with the third. An answer reused from the first would give another count.
  expect(count('doLogin')).toBe(3)
})

it.each([
  { login: '1000002', path: '/pin-code' },
  { login: '1000003', path: '/login/two-factor-authentication' },
])('hands $login over to $path, with the page that they wanted', async ({ login, path }) => {
  const page = await app.open({ path: '/profile' })
  await logIn(page, login)
  await expect.poll(pathOf(page)).toBe(path)
  // The wanted page travels in the state of the history entry, so that the next step of the login
  // can still lead there.
  expect(await page.evaluate(() => (history.state as { toRoute?: string }).toRoute)).toBe('/profile')
})

it('says what is wrong with the form and with the password, and keeps what was typed on each tab', async () => {
  const page = await app.open({ path: '/login' })
  // Ten characters without an @ go to the phone tab, and 100x with its four to the account number.
  // Both are refused in the form, so the server has counted no login.
  await logIn(page, '8120000001')
  await expect.poll(() => loginField(page).getAttribute('aria-invalid')).toBe('true')
  await logIn(page, '100x')
  await page.getByText('В номере счёта только цифры').waitFor()
  expect(count('doLogin')).toBe(0)

  await logIn(page, 'c1@example.test', 'wrong')
  await page.getByText('Неверный логин или пароль').waitFor()
  // A refused password is cleared, but the login stays, so the customer has to type just the
  // password again.
  expect(await passwordField(page).inputValue()).toBe('')
  expect(await loginField(page).inputValue()).toBe('c1@example.test')
  await page.getByRole('tab', { name: 'Номер счёта' }).click()
  // The tab gets back its own text, 100x, but not the error that belonged to it: the check below
  // finds no message and no field marked as invalid.
  await expect.poll(() => loginField(page).inputValue()).toBe('100x')
  expect(await page.locator('.login__error, .login [aria-invalid], [role=dialog]').count()).toBe(0)
})

it('sends one login however often Enter is pressed', async () => {
  const page = await app.open({ path: '/login' })
  await typeLogin(page, '1000001')
  // Both submits run in one call, with no redraw or answer between them. A lock that relies on the
  // button being redrawn as disabled would come too late.
  await page.locator('.login form').evaluate((form: HTMLFormElement) => {
    form.requestSubmit()
    form.requestSubmit()
  })
  await expectHome(page)
  expect(count('doLogin')).toBe(1)
  // A second login would have aborted the first, and the customer would be told of that.
  expect(await page.getByRole('dialog').count()).toBe(0)
})

describe('a login saved on the phone', () => {
  it('goes out behind its mask', async () => {
    const page = await openWithSavedLogin('1000001')
    expect(await loginField(page).inputValue()).toBe('1000001')
    // Nothing is typed before this, so the password that lets the customer in is the saved one and
    // not the seven asterisks.
    await submit(page)
    await expectHome(page)
  })

  it('is not sent for typed asterisks, and gives way to a typed password', async () => {
    const page = await openWithSavedLogin('1000001')
    await passwordField(page).tap()
    await page.keyboard.type(mask)
    // Seven characters after seven were typed: the mask had to give way first, or the field would
    // now hold more. The asterisks then go out as a password and are refused.
    expect(await passwordField(page).inputValue()).toBe(mask)
    await submit(page)
    await page.getByText('Неверный логин или пароль').waitFor()
  })

  it('serves no other login, and comes back with its own phone number', async () => {
    const page = await openWithSavedLogin('9120000001')
    // Only the last digit differs, and that is enough to withdraw the saved password. With the old
    // number typed again the mask returns, although the number was saved with +7 in front.
    await loginField(page).fill('9120000008')
    await expect.poll(() => passwordField(page).inputValue()).toBe('')
    await loginField(page).fill('9120000001')
    await expect.poll(() => passwordField(page).inputValue()).toBe(mask)
    await submit(page)
    await expectHome(page)
  })
})

describe('with single sign-on', () => {
  function switchOn() {
    singleSignOn(app.backend.world).isOn = true
    // The world outlives the test, so the switch is turned back even if the test fails. This hook
    // has to be registered from within a running test.
    onTestFinished(() => void (singleSignOn(app.backend.world).isOn = false))
  }
  const savedAtSso = async (page: Page) => {
    // Sent with the cookies of the page's context, so the server sees the same browser that logged
    // in.
    const answer = await page.request.get(`${app.address}/sso/rest/auth/saved-passwords/`)
    return ((await answer.json()) as { usernames: string[] }).usernames
  }

  /** The form does not wait for it. */
  const awaitSavedLogins = (page: Page) =>
    page.waitForFunction(() => performance.getEntriesByType('resource').some(({ name }) => name.includes('/sso/')))

  it('lets customers log in while that server is silent', async () => {
    switchOn()
    // A minute is longer than the login should take. Coming home therefore shows that the form did
    // not wait for the saved logins, and the count shows that the ordinary login was used.
    app.backend.mishaps.add({ kind: 'slow', operation: '/sso/rest/auth/saved-passwords/', ms: 60_000 })
    const page = await app.open({ path: '/login' })
    await logIn(page, '1000007')
    await expectHome(page)
    expect(count('doLogin')).toBe(1)
  })

  it('logs in with a password that only that server knows, and keeps it when the connection is lost', async () => {
    switchOn()
    app.expectComplaint(/ERR_/)
    const page = await openWithSavedLogin('1000001')
    // With the copy on the phone gone, the mask after the restart can come from the sign-on server
    // alone.
    await page.evaluate(() => window.phonePlugins!.keyStore!.remove('authData'))
    await restart(page)
    await expect.poll(() => passwordField(page).inputValue()).toBe(mask)

    // Fails once and then ends by itself, so the second attempt below gets through without a call
    // of clear.
    app.backend.mishaps.add({ kind: 'offline', operation: '/sso/rest/auth/login/', times: 1 })
    await submit(page)
    await page.getByRole('dialog').getByText('Проверьте ваше интернет-соединение').waitFor()
    // A lost connection says nothing about the password, so the saved one must not be dropped as
    // if it had been refused.
    expect(await savedAtSso(page)).toEqual(['1000001'])

    await restart(page)
    await expect.poll(() => passwordField(page).inputValue()).toBe(mask)
    await submit(page)
    await expectHome(page)
    // Zero for the whole test, the first login included: with single sign-on switched on, these
    // logins do not use this operation.
    expect(count('doLogin')).toBe(0)
    expect(await savedOnPhone(page)).toBeNull()
  })

  it('says that the connection is lost when the login itself gets no answer', async () => {
    switchOn()
    app.expectComplaint(/ERR_/)
    const page = await openWithSavedLogin('1000001')
    // Without this the login could be sent before the saved logins have come, and the test would
    // take another path from run to run.
    await awaitSavedLogins(page)
    // Here a later step fails than in the test above: the sign-on server has answered, and the
    // login at the back end is what gets no reply.
    app.backend.mishaps.add({ kind: 'offline', operation: 'doLoginCas' })
    await submit(page)
    await page.getByText('Проверьте ваше интернет-соединение').waitFor()
    expect(await savedAtSso(page)).toEqual(['1000001'])
  })

  it('saves nothing for a customer who has said no, also after a wrong password', async () => {
    switchOn()
    const page = await openWithSavedLogin('1000001')
    await awaitSavedLogins(page)
    // The refusal has to survive the wrong password that follows. The customer's second attempt
    // must not bring the saving back.
    await page.locator('.login .checkbox').click()
    await logIn(page, '1000001', 'wrong')
    await page.getByText('Неверный логин или пароль').waitFor()
    await logIn(page, '1000001')
    await expectHome(page)
    // The earlier login had saved a password, so this checks that it is removed and not just that
    // no new one is written.
    await expect.poll(() => savedOnPhone(page)).toBeNull()
    expect(await savedAtSso(page)).toEqual([])
  })
})

it('sets the login by finger up, uses it, and drops it when the server no longer knows the phone', async () => {
  const page = await app.open({ path: '/login' })
  // The script runs at the start of each later document, not in the one already open, hence the
  // restart. Plugins that are already there are kept, and the fingerprint is added to them.
  await page.addInitScript(() => {
    const fingerprint = { isAvailable: async () => true, registerSecret: async () => {}, loadSecret: async () => '' }
    Object.assign((window.phonePlugins ??= {}), { fingerprint })
  })
  await restart(page)
  await logIn(page, '1000008')
  await button(page, 'Включить').click()
  await page.getByText('Вход по отпечатку включён').waitFor()

  // The finger is faster than the first load of the guest, which the login then drops.
  app.backend.mishaps.add({ kind: 'slow', operation: 'getAvailableForms', ms: 20_000 })
  await restart(page)
  // The banner shows an amount for a customer who is in. Nobody has typed anything since the
  // restart, so the finger has done it.
  await page.getByRole('banner').getByText('₽').waitFor()
  expect(count('doLoginFingerprint')).toBe(1)

  // Changes just the hash, so the application goes on running and the customer stays in until the
  // logout.
  await page.goto(`${app.address}/#/profile`)
  await button(page, 'Выйти').click()
  await page
    .getByRole('banner')
    .getByText(/войти|вход/i)
    .click()
  await page.getByRole('banner').getByText('₽').waitFor()
  // The logout has not removed the login by finger: asking for it in the banner sends a second
  // one.
  expect(count('doLoginFingerprint')).toBe(2)

  app.expectComplaint(/ERR_/)
  // A lost connection must not drop the token. If it did, the restart after the clearing would
  // have nothing to send, and the server could not answer that the phone is unknown.
  app.backend.mishaps.add({ kind: 'offline', operation: 'doLoginFingerprint' })
  await restart(page)
  await page.getByRole('alert').getByRole('button', { name: 'Закрыть' }).click()
  await page.getByRole('dialog').getByText('Проверьте ваше интернет-соединение').waitFor()
  app.backend.mishaps.clear()

  // The phone still has its token while the server has forgotten it. That answer, unlike the lost
  // connection, must delete the token on the phone.
  app.backend.world.customers.find('1000008')?.fingerprints.clear()
  await restart(page)
  await page.getByText('заново включите вход по отпечатку').waitFor()
  expect(await page.evaluate(() => window.phonePlugins!.keyStore!.get('biometricAuthToken'))).toBeNull()
})

it('declines a device by the link of a letter, takes a new password, and calls the link old after that', async () => {
  const customer = app.backend.world.customers.find('1000007')!
  // Later tests share this customer, so the old password comes back even if the test stops
  // halfway.
  onTestFinished(() => void (customer.password = password))
  const page = await openWithSavedLogin('1000007')
  await page.request.post(`${app.address}/backend/new-device`, { data: { login: '1000007' } })
  // The link is taken from the latest letter to this customer, so it can be read only after the
  // request above has been answered.
  const link = `${app.address}/#${app.backend.world.outbox.latest(customer.email)?.link}`
  await page.goto(link)
  const newPassword = page.locator('.recover-form input[name=password]')
  // The password in use is tried first. It is refused with a message of its own, and the link must
  // still work for the next try.
  await newPassword.fill(password)
  await newPassword.press('Enter')
  await page.getByText('Это ваш прежний пароль. Придумайте другой.').waitFor()
  await newPassword.fill('Other-5678')
  await newPassword.press('Enter')
  await page.getByRole('dialog').getByRole('button').last().click()

  await expect.poll(() => loginField(page).inputValue()).toBe('1000007')
  // The saved password is no longer valid after the change. The login stays filled in, but no mask
  // may stand for the old password.
  expect(await passwordField(page).inputValue()).toBe('')
  await logIn(page, '1000007', 'Other-5678')
  // The login has to be over before the link is opened again, or the change of address could cut
  // it off.
  await page.locator('.login').waitFor({ state: 'detached' })
  await page.goto(link)
  await page.getByText('Ссылка больше не действует').waitFor()
})

it('shows a second tab nothing of the customer before when another one has logged in beside it', async () => {
  const page = await app.open({ path: '/customer/history', customer: '1000001' })
  const rows = page.locator('[data-test-el=transaction-history-item]')
  // Remembered so that the end of the test can tell the first customer's history from the
  // second's.
  const latestBet = await rows.first().innerText()
  // Out of sight a tab sleeps. If this one asked between the logout and the login, it would say that its session ended.
  const wakeUp = await holdRequests(page, '**/api-*')
  // A page of the same context shares cookies and storage with the first, as two tabs of one
  // browser do. The logout and the login here change the session of both.
  const other = await page.context().newPage()
  await other.goto(`${app.address}/#/profile`)
  await button(other, 'Выйти').click()
  await expectHome(other)
  await other.goto(`${app.address}/#/login`)
  await logIn(other, '1000008')
  await expectHome(other)

  wakeUp()
  // A browser without windows does not tell which of its tabs is looked at.
  await app.dispatch(page, 'WINDOW_VISIBILITY_CHANGED', { isVisible: true })
  await expectHome(page)
  // The amount in the banner belongs to the customer who came in on the other tab, so the first
  // tab has taken over the new session.
  await page.getByRole('banner').getByText('640 ₽').waitFor()
  await page.goto(`${app.address}/#/customer/history`)
  await rows.first().waitFor()
  // Waiting for a row first matters: an empty list would not contain the old bet either.
  expect(await rows.allInnerTexts()).not.toContain(latestBet)
})

it('lets a guest go on from the login of the start', async () => {
  const page = await app.open()
  await button(page, 'Продолжить без входа').click()
  await expect.poll(pathOf(page)).toBe('/')
})

it('leaves the login page with one tap, past the pages of a session that has ended', async () => {
  const page = await app.open({ path: '/about', customer: '1000001' })
  await page.getByText('О компании').first().waitFor()
  for (const path of ['/profile', '/customer/history']) {
    // A clicked link is followed within the running application and adds a history entry, as a
    // customer's tap does. A goto would go around the handling of links.
    await page.evaluate(
      (path) => document.body.appendChild(Object.assign(document.createElement('a'), { href: `#${path}` })).click(),
      path,
    )
    // The next link is clicked once the state names this page. Otherwise the second step could
    // overtake the first and the history would lack an entry.
    await page.waitForFunction(
      (path) => (history.state as { current?: string } | null)?.current?.startsWith(path),
      path,
    )
  }
  // The session ends while the application is closed: an open one would leave the customer's page by itself.
  await page.goto('about:blank')
  app.backend.mishaps.add({ kind: 'session-ended' })
  // Back from the blank page is a new start on /customer/history, with the session gone. The
  // customer's page gives way to the login.
  await page.goBack()
  await passwordField(page).waitFor()
  // Behind the login lie the two pages of the customer and then /about. Leaving by single steps
  // would land on a page that asks for the login again, so one tap has to skip both.
  await page.locator('.modal-header__prefix button').click()
  await expect.poll(pathOf(page)).toBe('/about')
})
