// A customer who opens every page, fills in every form and leaves it there.
import { allStops, customer } from '../e2e/tour/addresses'
import { useRootStore } from '@/core/app/stores/root'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { OUTSIDE_DEPOSIT_KEY } from '@/device/links'
import { useIdentificationStateStore } from '@/identification'
import { sendOperatorMessage } from '../../backend/areas/notifications'
import { demand } from '../../backend/verification/state'
import { useSlipStore } from '@/slip/slip.store'
import { putInto } from '../../backend/identification/application'
import { vi } from 'vitest'
import type { useWholeApp } from './wholeApp'

/**
 * Taken from the function itself, so that a new member of the application under test is known here
 * at once.
 */
type WholeApp = ReturnType<typeof useWholeApp>

const password = 'Pass-1234'
const pin = '135790'

/** The links in these letters end the session or belong to somebody else. */
const isForOthers = (page: string) => /^(untrusted-device|reset-pin-code)/.test(page)

/**
 * Setting `value` from a script fires no event, so a form would not hear of the text. The events
 * are sent by hand in the order in which a person causes them.
 */
function type(field: HTMLInputElement, text: string) {
  field.dispatchEvent(new Event('focus'))
  field.value = text
  // These two bubble, as they do in a browser, so that a listener on an element around the field
  // hears them too.
  for (const name of ['input', 'change']) field.dispatchEvent(new Event(name, { bubbles: true }))
  field.dispatchEvent(new Event('blur'))
}

/**
 * Takes the last match in the document. Runs through `\s` first, so a text with a non-breaking
 * space or a line break is found by one with a plain space. Without `text` the selector alone
 * decides.
 */
const find = (selector: string, text = '') => {
  const found = [...document.querySelectorAll<HTMLInputElement>(selector)]
    .filter(({ textContent }) => textContent.replaceAll(/\s/g, ' ').includes(text))
    .at(-1)
  // Tells which page lacks the element. `vi.waitFor` also relies on the throw: it tries again
  // until there is none.
  if (!found) throw new Error(`The page ${location.hash} has no ${selector} "${text}"`)
  return found
}

/**
 * Leaves forms filled in but never sends them. The list of fields is fixed when it begins, so a
 * field that appears while others are being filled stays empty.
 */
function fillIn() {
  for (const field of document.querySelectorAll<HTMLInputElement>('input, textarea')) {
    // A click turns a box over, so one that was checked before ends up unchecked.
    if (['checkbox', 'radio'].includes(field.type)) field.click()
    else if (!['file', 'submit'].includes(field.type)) type(field, /tel/.test(field.type) ? '4711' : 'Typed-4711')
  }
}

/**
 * Chooses login by account number first, because the page may have been left on another tab. It
 * ends wherever the application leads after a login.
 */
export async function logIn(app: WholeApp, login: string) {
  await app.open('/login')
  find('button', 'Номер счёта').click()
  await app.settle()
  type(find('input[type=tel]'), login)
  type(find('input[type=password]'), password)
  find('button[type=submit]').click()
  await app.settle()
  // An offer to log in by finger the next time.
  useDialogsStore().closeAllDialogs()
}

/**
 * Ends on the same address as `lookRound` and `loseSession`, so that the memory is compared with
 * the same page open.
 */
export async function logOut(app: WholeApp) {
  await app.open('/profile')
  find('button', 'Выйти').click()
  await app.settle()
  await app.open('/?home')
}

/** The server ends it, and the application hears of that with its next refresh. */
export async function loseSession(app: WholeApp) {
  // Has to be set before the refresh, which is the request that meets it.
  app.backend.mishaps.add({ kind: 'session-ended' })
  await useRootStore().fetchData(true)
  await app.settle()
  useDialogsStore().closeAllDialogs()
  await app.open('/?home')
}

/** A guest who wants to write to support is sent to log in, and turns back. */
export async function turnBackFromChat(app: WholeApp) {
  await app.open('/support')
  find('button', 'Войдите, чтобы написать нам').click()
  await app.settle()
  await app.open('/support')
}

/** Opens every page once. */
export async function lookRound(app: WholeApp, visit: (page: string) => Promise<void> | void = () => {}) {
  // The address is worked out just before each page is opened, so it can follow what earlier pages
  // changed on the server. `visit` runs once the page has settled and is awaited before the next
  // one opens.
  for (const { name, addressIn } of allStops) {
    if (isForOthers(name)) continue
    await app.open(addressIn(app.backend.world))
    await visit(name)
  }
  await app.open('/?home')
}

/**
 * Prepares the account on the server, begins forms as a guest, logs in and then leaves something
 * unfinished in one area after another. It ends with the customer still logged in, so the caller
 * chooses how the session ends. The test calls it twice on the same server, and the second run
 * finds the account as the first one left it.
 */
export async function live(app: WholeApp) {
  const { world, mishaps } = app.backend
  const account = world.customers.find(customer)!
  const tap = (selector: string, text = '') => {
    find(selector, text).click()
    return app.settle()
  }

  async function beginAsGuest() {
    for (const page of ['/registration', '/restore-password']) {
      await app.open(page)
      fillIn()
    }
  }

  async function openEverything() {
    await lookRound(app, async () => {
      for (const part of document.querySelectorAll<HTMLElement>('[role=tab], [aria-expanded=false]')) part.click()
      fillIn()
      await app.settle()
    })
  }

  async function chooseStake() {
    await app.open('/live')
    // Leaves out prices that are pressed already: runners stay in the slip from one customer to
    // the next, and a second tap on one of them would not choose anything new.
    const openPrice = '.price-button[aria-disabled=false][aria-pressed=false]'
    // On a slow machine the prices may have to be confirmed first.
    await vi.waitFor(() => find(openPrice), { timeout: 30_000 })
    await tap(openPrice)
    useSlipStore().summaryInputChange('4711')
  }

  async function beginChat() {
    await app.open('/support')
    await tap('button', 'Онлайн-чат')
    // The input appears some time after the tap. The text is typed but not sent, so it stays a
    // draft.
    await vi.waitFor(() => find('.chat-footer textarea'), { timeout: 30_000 })
    fillIn()
  }

  /** The draft cannot be saved, so the application holds it. */
  async function beginIdentification() {
    putInto(account, 'newcomer')
    // The status was changed on the server behind the application's back, hence the forced reading
    // before the page is opened.
    await useIdentificationStateStore().initState({ force: true })
    await app.open('/customer-identification')
    fillIn()
    // Set after the form is filled and lifted once the page has been left, so that only the saving
    // of the draft fails and later steps are not disturbed.
    mishaps.add({ kind: 'offline', operation: 'saveIdentificationDraftData' })
    await app.open('/?home')
    mishaps.clear()
  }

  // From here to the login the server is given things for the application to load: a message, a
  // demand for documents, a free bet, and another currency and country. They come before the login
  // so that its first answers contain them already.
  sendOperatorMessage(world, account, { title: 'Typed-4711', message: 'Typed-4711' })
  demand(world, account, 'documents')
  world.bets.giveFreebet(account, { amount: 471 })
  Object.assign(account, { currency: 'EUR' })
  Object.assign(account.data, { country: 'CY', phoneCountryIsoCode: 'CY' })
  await beginAsGuest()
  await logIn(app, customer)
  for (const digit of pin) await tap('button', digit)
  await openEverything()
  await chooseStake()
  await beginChat()
  await beginIdentification()
  // Nobody leaves for a bank here, so the mark is written by hand. `mayStayForReturn` excuses it
  // until somebody else logs in.
  localStorage.setItem(OUTSIDE_DEPOSIT_KEY, String(Date.now()))
}
