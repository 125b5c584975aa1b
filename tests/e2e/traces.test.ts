/*
 * Plants made-up secrets in a real window and expects the search to name just the places where
 * they stand. A first search must come back empty, which shows that the page and the log hold none
 * of them beforehand. The back end writes its lines into a shared array that the watcher reads, so
 * the array is emptied in place, not replaced.
 */
import { expect, it } from 'vitest'
import { contentOf, useApp } from './app'
import { watchTraces } from './traces'

const backendLog: string[] = []
const app = useApp({ line: { frozen: true, live: 20 }, log: (line) => backendLog.push(line) })

it('finds a secret wherever it was left, also encoded or in groups, and nowhere else', async () => {
  // A first try has left its lines there.
  backendLog.length = 0
  const secrets = { card: '4300000000001111', surname: 'Новиков', PIN: '246801' }
  const page = await app.open({ path: '/support' })
  const traces = watchTraces(page, backendLog)
  await contentOf(page, 'support').waitFor()
  // The digits 246801 stand inside this longer number, after a 9 and before a 1. A match needs a
  // non-digit or an end on both sides, so the PIN must not be reported here.
  await page.evaluate(() => localStorage.setItem('time', '1792468011234'))
  expect(await traces.find(secrets)).toEqual([])

  app.backend.world.log(`The code is ${secrets.PIN}`)
  await page.evaluate(async ({ card, surname, PIN }) => {
    localStorage.setItem('form', '4300 0000 0000 1111')
    sessionStorage.setItem('name', surname.toUpperCase())
    await window.phonePlugins?.keyStore?.set('code', PIN)
    document.cookie = `name=${encodeURIComponent(surname)}`
    console.info('Sent', { request: { fields: [{ card }] } })
    await fetch(`/api-2/time?name=${surname}`)
    await fetch('/scripts/config.js', { method: 'POST', body: JSON.stringify({ saveLog: PIN }) })
    const opening = indexedDB.open('drafts')
    opening.addEventListener('upgradeneeded', () => opening.result.createObjectStore('forms').put({ card }, 'last'))
    await new Promise((resolve) => opening.addEventListener('success', resolve))
    // Shown, but never asked for.
    location.hash = `/faq?code=${PIN}`
  }, secrets)
  await contentOf(page, 'faq').waitFor()
  await page.evaluate((card) => history.replaceState({ card }, ''), secrets.card)

  // The order counts: places come as `readPlaces` lists them, and within one place the names
  // follow `secrets`, so surname stands before PIN in addresses.
  expect(await traces.find(secrets)).toEqual([
    'card in local storage',
    'surname in session storage',
    'PIN in key store',
    'surname in cookies',
    'card in IndexedDB',
    'card in history state',
    'card in console',
    'PIN in log records',
    'PIN in back-end log',
    'surname in addresses',
    'PIN in addresses',
  ])
})
