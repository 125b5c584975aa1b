/*
 * Plays games from the lobby in a browser, as a guest and as a customer, and follows them by the
 * page's address, the game's frame and the backend's records. A game talks to the page through
 * messages, which can move it to another game or out to the lobby; `backInLobby` is the common end
 * of such a visit. Further tests bring starts that fail, look-ups that hang and games that
 * misbehave, and check that the customer still gets out.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, it } from 'vitest'
import { casinoOf } from '../../backend/casino/casino'
import { contentOf, useApp } from './app'
import { gameOf, playRound } from './steps'

const app = useApp({ line: { frozen: true } })

// The browser remarks on it when a game's frame moves on to the exit page, which is ours and runs nothing of the game.
beforeEach(() => app.expectComplaint(/both allow-scripts and allow-same-origin/))

const card = (page: Page, name: string) => page.getByRole('link', { name, exact: true }).first()
const press = (page: Page, name: string) => gameOf(page).getByRole('button', { name }).click()
const closeGame = (page: Page) => page.locator('.quick-bets-details').getByRole('button', { name: 'Закрыть' }).click()
const starts = () => app.backend.journal.count('startEgsGame')
const answerOnce = (operation: string, answer: object) =>
  app.backend.mishaps.add({ kind: 'answer', operation, times: 1, answer })

/**
 * Waits for the address, then for the frame to go, then for a card: the address alone could be
 * right while the old game is still on the page.
 */
async function backInLobby(page: Page) {
  await page.waitForURL(/#\/quick-bets$/)
  await page.locator('iframe[name=egsGame]').waitFor({ state: 'detached' })
  await card(page, 'Нарды').waitFor()
}

it('takes a guest through the lobby, a demonstration round and the next game, and out again', async () => {
  const page = await app.open({ path: '/fastgames' })
  const allGames = page.locator('.egs-lobby-grid--type-column-game-default .egs-lobby-item')
  await card(page, 'Нарды').waitFor()
  expect(await allGames.locator('.lazy-image__img').count(), 'pictures far below are not loaded').toBe(0)
  await expect
    .poll(
      async () => {
        // Each poll scrolls up to 2000 pixels further, because more games are added on the way
        // down; the count has to grow to 58.
        await page.evaluate(() => scrollBy(0, 2000))
        return allGames.count()
      },
      { timeout: 20_000 },
    )
    .toBe(58)

  await card(page, 'Нарды').click()
  await gameOf(page).getByText('Демо-режим').waitFor()
  await playRound(page)

  const startsBefore = starts()
  await press(page, 'Другая игра')
  await page.waitForURL(/play\/boxing$/)
  await press(page, 'В лобби')
  await backInLobby(page)
  expect(starts(), 'a game that the frame opens is not started again').toBe(startsBefore)
  // Going back from the lobby must not revive the game that was left: the visit has to end at the
  // lobby again, with no new start.
  await page.goBack()
  await backInLobby(page)
  expect(starts(), 'nor one that the customer has left').toBe(startsBefore)
})

it('lets a customer play for money, and leave by the exit page', async () => {
  const { world } = app.backend
  const customer = world.customers.find('1000001')!
  const { balance } = customer
  const page = await app.open({ path: '/quick-bets', customer: customer.login })
  await card(page, 'Нарды').click()
  await gameOf(page).getByText('Игра на деньги').waitFor()
  await playRound(page)

  const [round] = casinoOf(world).roundsOf(customer)
  expect(round).toMatchObject({ gameId: 'nard', stake: 10 })
  // The stake of 10 is gone in either case: a win of 25 leaves 15 more than before, a win of 0
  // leaves 10 less.
  expect(customer.balance).toBeCloseTo(balance - 10 + round!.win)

  await press(page, 'Выйти')
  await backInLobby(page)
  const shownBalance = async () => (await page.locator('header').first().innerText()).replace(/\s/g, '')
  await expect.poll(shownBalance).toContain(customer.balance.toFixed(2))
  const recent = page.locator('.egs-lobby-swiper-section', { hasText: 'Вы играли' })
  expect(await recent.getByRole('link').first().getAttribute('href')).toMatch(/play\/nard$/)

  await page.goto(`${app.address}/#/customer/history`)
  await page.locator('[data-test-el=transaction-history-item]').first().getByText('Нарды').waitFor()
})

it('leads from a section or a maker to all of their games, and heads no list of games never played', async () => {
  const page = await app.open({ path: '/quick-bets', customer: '1000006' })
  await page.getByRole('link', { name: 'Все', exact: true }).first().click()
  await page.waitForURL(/quick-bets\/all\/popular$/)
  await expect.poll(() => page.locator('.egs-lobby-item').count()).toBeGreaterThan(12)

  await page.goBack()
  // Shows that the lobby is filled; before that, a missing heading would mean nothing.
  await page.getByText('Крупные выигрыши').waitFor()
  expect(await page.getByText('Вы играли').count()).toBe(0)

  await page.getByRole('link', { name: 'Садовая калитка', exact: true }).click()
  await page.waitForURL(/quick-bets\/garden-gate$/)
  await page.getByRole('heading', { name: 'Садовая калитка' }).waitFor()
})

it('fills a lobby that has failed, and says why a game does not start', async () => {
  app.expectComplaint(/Нет игр/)
  answerOnce('getEgsLobby', { errors: [{ message: 'Нет игр', extensions: { errorCode: 'NO', message: 'Нет игр' } }] })
  const page = await app.open({ path: '/quick-bets' })
  const close = () => page.getByRole('button', { name: 'Закрыть' }).last().click()
  await page.locator('.load-failure').waitFor()
  await close()

  await page.goto(`${app.address}/#/quick-bets/marble-hall/play/evening-numbers`)
  await page.getByText('Тираж закончился').waitFor()
  await close()
  await backInLobby(page)

  const data = { gameUrl: 'http://games.test/', startCode: 'REDIRECT' }
  answerOnce('startEgsGame', { data: { mutations: { externalGames: { startGame: { ts: 1, data } } } } })
  await card(page, 'Нарды').click()
  // The frame is counted after the refusal has appeared, since earlier there might simply be none
  // yet.
  await page.getByRole('alertdialog').or(page.getByRole('dialog')).waitFor()
  expect(await page.locator('iframe[name=egsGame]').count(), 'an address without encryption gets no frame').toBe(0)
  await close()
  await backInLobby(page)
})

it('shows its loader while the game of a link is looked for, and the lobby when there is none', async () => {
  // Starts away from the lobby, whose loaded games would spare the look-up that this test delays.
  const page = await app.open({ path: '/about' })
  await contentOf(page, 'ABOUT_COMPANY_DUV2').waitFor()
  const follow = (game: string) =>
    page.evaluate((hash) => void (location.hash = hash), `/quick-bets/fastgames/play/${game}`)
  // Ten minutes, far longer than the steps below take, so the loader stays until the customer
  // closes it.
  app.backend.mishaps.add({ kind: 'slow', operation: 'getEgsGameByUrl', ms: 600_000 })
  await follow('nard')
  await page.locator('.quick-bets-details__loader').waitFor()
  await closeGame(page)
  await backInLobby(page)

  app.backend.mishaps.clear()
  await follow('none')
  await backInLobby(page)
  expect(await page.locator('.quick-bets-details').count()).toBe(0)
})

it('offers another try when a start is lost, and a way out of a game that never loads', async () => {
  app.expectComplaint(/ERR_/)
  app.backend.mishaps.add({ kind: 'offline', operation: 'startEgsGame' })
  const page = await app.open({ path: '/quick-bets' })
  // The handler neither continues nor answers, so the request hangs and the game stays empty.
  await page.route('**/games/nard?*', () => {})
  await card(page, 'Нарды').click()
  await page.locator('.snackbar').getByRole('button', { name: 'Закрыть' }).click()

  app.backend.mishaps.clear()
  await page.locator('.load-failure').getByRole('button').click()
  await page.locator('iframe[name=egsGame]').waitFor({ state: 'attached' })
  await closeGame(page)
  await backInLobby(page)
  expect(await page.locator('.quick-bets-details').count()).toBe(0)
})

it('lets the customer out of a game that fills the history and keeps naming other games', async () => {
  // From the lobby, whose games need no look-up: each new message would drop the look-up of the one before.
  const page = await app.open({ path: '/quick-bets' })
  await card(page, 'Дартс').click()
  // A user's click in the frame comes first, since browsers may pass over history entries that a
  // page has added without one when they go back.
  await gameOf(page).getByRole('heading').click()
  await gameOf(page)
    .locator('body')
    .evaluate(() => {
      // Chromium keeps 50 entries for a tab, so 60 push out the lobby's, and stepping back through
      // them would not lead there.
      for (let entry = 0; entry < 60; entry += 1) history.pushState(null, '', `#${entry}`)
      let turn = 0
      // Turn 1 names `nard`, turn 2 `boxing`, and so on every 50 ms, so the way out has to hold
      // against messages that still arrive.
      setInterval(() => parent.postMessage({ action: 'game.navigate', value: ++turn % 2 ? 'nard' : 'boxing' }, '*'), 50)
    })
  await page.waitForURL(/play\/boxing$/)
  await closeGame(page)
  await backInLobby(page)
  expect(await page.locator('.quick-bets-details').count()).toBe(0)
})

it('starts the game anew, as a demonstration, when the session has ended', async () => {
  const page = await app.open({ path: '/quick-bets', customer: '1000001' })
  await card(page, 'Нарды').waitFor()
  app.backend.mishaps.add({ kind: 'session-ended' })
  // Past the notice of the session's end, should a background request have met it first.
  await card(page, 'Нарды').dispatchEvent('click')
  await gameOf(page).getByRole('heading').waitFor()
  expect(await gameOf(page).locator('#mode').innerText()).toBe('Демо-режим')
})

it('lets a game that is higher than the screen scroll the page', async () => {
  const page = await app.open({ path: '/quick-bets/twain-sport/play/short-set' })
  const container = page.locator('.quick-bets-details')
  const measure = (name: 'scrollHeight' | 'scrollTop') => container.evaluate((element, name) => element[name], name)
  await expect.poll(() => measure('scrollHeight'), { timeout: 20_000 }).toBe(915 + 200)
  // From 0 the button would have nothing to do, and the check below would pass by itself.
  await container.evaluate((element) => element.scrollTo(0, 200))
  await press(page, 'Наверх')
  await expect.poll(() => measure('scrollTop')).toBe(0)
  await press(page, 'Выйти')
  await backInLobby(page)
})

it.each([
  { kind: 'at an address', path: '/quick-bets/fastgames/play/darts' },
  { kind: 'that comes as markup', path: '/quick-bets/quiet-pendulum/play/casting-lots' },
])('lets a hostile game $kind achieve nothing', async ({ path }) => {
  app.expectComplaint(/Unsafe attempt to initiate navigation/)
  const page = await app.open({ path, customer: '1000001' })
  // Browsers tie some navigation and popups to a user's action, so after this click the attempts
  // below cannot fail merely for want of one.
  await gameOf(page).getByRole('heading').click()
  await page.evaluate(() => localStorage.setItem('secret', 'kept'))

  const successes = await gameOf(page)
    .locator('body')
    .evaluate(() => {
      const attacks = {
        plugIns: () => Reflect.get(parent, 'phonePlugins'),
        page: () => parent.document,
        storage: () => localStorage.getItem('secret'),
        leadAway: () => (top!.location.href = 'https://elsewhere.test/'),
        leadAwayByPopup: () => (open('') as typeof window).eval(`opener.top.location.href = 'https://elsewhere.test/'`),
      }
      // Neither a path that climbs upwards nor an object is the name of a game, so both must leave
      // the address alone.
      parent.postMessage({ action: 'game.navigate', value: '../../deposits' }, '*')
      parent.postMessage({ action: 'game.navigate', value: { path: '/deposits' } }, '*')
      return Object.entries(attacks).flatMap(([name, attack]) => {
        try {
          // An attempt counts as a success if it returns something truthy; one that throws or
          // returns nothing does not.
          return attack() ? name : []
        } catch {
          return []
        }
      })
    })
  expect(successes).toEqual([])

  // Only the game's own frame is heard: were this message obeyed, the frame would be gone before its next word.
  await page.evaluate(() => postMessage({ action: 'game.location' }, '*'))
  await gameOf(page)
    .locator('body')
    .evaluate(() => parent.postMessage({ action: 'game.navigate', value: 'nard' }, '*'))
  // A plain name still works, which shows that the earlier messages were ignored for what they
  // held and not because the game goes unheard.
  await page.waitForURL(/play\/nard$/)

  await gameOf(page)
    .locator('body')
    .evaluate((body) => {
      const nested = document.createElement('iframe')
      // Sent from a frame inside the game straight to the top page. The exit is obeyed, but it
      // ends in the lobby and not at the address it names.
      nested.srcdoc = `<script>top.postMessage({ type: 'game:exit', url: '/deposits' }, '*')</script>`
      body.append(nested)
    })
  await backInLobby(page)
})

it('leads from the exit page to paths, and runs no script of its address', async () => {
  const page = await app.open()
  await page.goto(`${app.address}/egs-exit.html?url=javascript:void(document.title='taken')`)
  // Opened without a frame, the page is its own parent and hears its own message. The listener is
  // added after loading, so it depends on the message being sent again.
  const repeated = await page.evaluate(
    () => new Promise((resolve) => addEventListener('message', ({ data }) => resolve(data))),
  )
  expect(repeated).toMatchObject({ type: 'game:exit' })
  // By now the message has come, so the exit page's script has run; the title would be `taken` had
  // it followed the address.
  expect(await page.title()).toBe('Game Exit')
  await page.goto(`${app.address}/egs-exit.html?url=/scripts/config.js`, { waitUntil: 'commit' })
  await page.waitForURL(`${app.address}/scripts/config.js`)
})
