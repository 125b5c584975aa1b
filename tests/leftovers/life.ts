// A customer who opens every page, fills in every form and leaves it there.
import { allStops, customer } from '../e2e/tour/addresses'
import type { useWholeApp } from './wholeApp'

type WholeApp = ReturnType<typeof useWholeApp>

const password = 'Pass-1234'
const pin = '135790'

/** The links in these letters end the session or belong to somebody else. */
const isForOthers = (page: string) => /^(untrusted-device|reset-pin-code)/.test(page)

function type(field: HTMLInputElement, text: string) {
  field.dispatchEvent(new Event('focus'))
  field.value = text
  for (const name of ['input', 'change']) field.dispatchEvent(new Event(name, { bubbles: true }))
  field.dispatchEvent(new Event('blur'))
}

const find = (selector: string, text = '') => {
  const found = [...document.querySelectorAll<HTMLInputElement>(selector)].findLast(({ textContent }) =>
    textContent.includes(text),
  )
  if (!found) throw new Error(`The page ${location.hash} has no ${selector} "${text}"`)
  return found
}

function fillIn() {
  for (const field of document.querySelectorAll<HTMLInputElement>('input, textarea')) {
    if (['checkbox', 'radio'].includes(field.type)) field.click()
    else if (!['file', 'submit'].includes(field.type)) type(field, /tel/.test(field.type) ? '4711' : 'Typed-4711')
  }
}

export async function logIn(app: WholeApp, login: string) {
  await app.open('/login')
  find('button', 'Номер счёта').click()
  await app.settle()
  type(find('input[type=tel]'), login)
  type(find('input[type=password]'), password)
  find('button[type=submit]').click()
  await app.settle()
}

export async function logOut(app: WholeApp) {
  await app.open('/profile')
  find('button', 'Выйти').click()
  await app.settle()
  await app.open('/?home')
}

export async function closeDialogs(app: WholeApp) {
  for (const button of document.querySelectorAll<HTMLElement>('[role=dialog] button')) button.click()
  await app.open('/?home')
}

/** Opens every page once. */
export async function lookRound(app: WholeApp, visit: (page: string) => Promise<void> | void = () => {}) {
  for (const { name, addressIn } of allStops) {
    if (isForOthers(name)) continue
    await app.open(addressIn(app.backend.world))
    await visit(name)
  }
  await app.open('/?home')
}

export async function live(app: WholeApp) {
  await logIn(app, customer)
  for (const digit of pin) find('button', digit).click()
  await app.settle()
  await lookRound(app, async () => {
    fillIn()
    await app.settle()
  })
}
