/*
 * Drives the league page in a browser through loading, failure, favourites, redirects and the
 * narrow statistics view. The tests take their leagues from the backend's line, build the page's
 * address from them and compare what the page shows with the same objects. An enabled price serves
 * as the sign that a league has loaded, so most steps wait for one before they check anything
 * else. What settles later is polled through a shared helper with a long timeout.
 */
import type axeCore from 'axe-core'
import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { afterEach, expect, it } from 'vitest'
import type { League } from '../../backend/line/catalogue'
import { contentOf, useApp } from './app'

const app = useApp({ line: { frozen: true } })
// The statistics test turns this flag on in the backend that the tests reach through the same app.
// Resetting it in a hook works even when that test fails.
afterEach(() => void (app.backend.world.isDeveloper = false))

/**
 * Gives an assertion that retries for up to 20 seconds, so it must be awaited. It reads the value
 * afresh at each try.
 */
const soon = <Value>(read: () => Value) => expect.poll(read, { timeout: 20_000 })
const regionPathOf = ({ sport, region }: League) => `/bets/${sport.family.toLowerCase()}/${region.url}`
const pathOf = (league: League) => `${regionPathOf(league)}/${league.id}-${league.url}`
/**
 * Disabled prices do not count, so waiting for the first match means waiting for something that
 * can be bet on.
 */
const prices = (page: Page) => page.locator('.league-page .price-button[aria-disabled=false]')
const title = (page: Page) => page.locator('.league-info__title').innerText()
const refresh = (page: Page) => app.dispatch(page, 'SYNC_STORE_STATE', { silent: true })

/** The largest first. */
function footballLeagues(): [League, League] {
  // Outrights and events without markets are left out, because the tests wait for a price on the
  // league's page.
  const playing = app.backend.line.events.filter(({ isOutright, markets }) => !isOutright && markets.length > 0)
  // Several events share one league object. The Set keeps each league once; otherwise the first
  // two could be the same league, and moving between them would prove nothing.
  const [first, second] = [...new Set(playing.map(({ league }) => league))]
    .filter(({ sport }) => sport.family === 'Soccer')
    .sort((one, other) => other.competitors.length - one.competitors.length)
  if (!first || !second) throw new Error('The line has too few football leagues')
  return [first, second]
}

async function violationsOn(page: Page): Promise<string[]> {
  // Defines the global axe inside the page, where the next call picks it up. The path is relative,
  // so the tests must run from the directory that holds node_modules.
  await page.evaluate(readFileSync('node_modules/axe-core/axe.min.js', 'utf8'))
  // Gives one string per offending element, with the rule's id and the element's HTML, so a failed
  // comparison with an empty list names the culprits.
  return page.evaluate(async () => {
    const { axe } = globalThis as unknown as { axe: typeof axeCore }
    const { violations } = await axe.run('.league-page')
    return violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
  })
}

it('goes from league to league without mixing them, and recovers from a failed load', async () => {
  const [first, second] = footballLeagues()
  const page = await app.open({ path: pathOf(first) })
  await prices(page).first().waitFor()
  expect(await title(page)).toBe(first.name.ru)
  // isDeveloper is off here. The statistics test sets it before opening the page and then uses a
  // switcher option.
  expect(await page.locator('.league-page .switcher').count()).toBe(0)

  app.expectComplaint(/BROKEN/)
  // The reply has the default status 200, so the page has to recognise the failure by the
  // errorCode in the body.
  await page.route('**/betline/events/**', (route) => route.fulfill({ json: { errorCode: 'BROKEN', message: '' } }))
  await page.goto(`${app.address}/#${pathOf(second)}`)
  await page.locator('.load-failure').waitFor()
  // The failure must replace the first league, not appear beside its remains, while the address
  // already belongs to the second.
  expect(await page.locator('.league-page').innerText()).not.toContain(first.name.ru)
  expect(page.url()).toContain(pathOf(second))

  // Waits for handlers still running, so that the retry below reaches the backend and not the
  // broken reply.
  await page.unrouteAll({ behavior: 'wait' })
  await page.locator('.load-failure button').click()
  await prices(page).first().waitFor()
  expect(await title(page)).toBe(second.name.ru)
})

it('keeps a league as a favourite of the customer', async () => {
  const page = await app.open({ path: pathOf(footballLeagues()[0]), customer: '1000001' })
  const star = page.locator('.sport-event-toolbar .favorite-toggle')
  await star.waitFor()
  // The star may start in either state, so the test asserts a change and not a value. A missing
  // attribute is ruled out first, since any later value would then pass as a change.
  const before = await star.getAttribute('aria-pressed')
  expect(before).not.toBeNull()
  await star.click()
  await soon(() => star.getAttribute('aria-pressed')).not.toBe(before)
})

it('leads a guest from the star to the login page, and lets a second tap take the league back', async () => {
  const path = pathOf(footballLeagues()[0])
  const page = await app.open({ path })
  const star = page.locator('.sport-event-toolbar .favorite-toggle')
  await star.click()
  await page.waitForURL(/login/)
  await page.goBack()
  // The tap made before the login page must have been kept: the star is pressed on return, though
  // nobody logged in.
  await soon(() => star.getAttribute('aria-pressed')).toBe('true')

  await star.click()
  await soon(() => star.getAttribute('aria-pressed')).toBe('false')
  // The second tap is handled on the spot and must not lead to the login page again.
  expect(page.url()).toContain(path)
})

it('leaves an empty league for its region, and a malformed id for the not-found page', async () => {
  const region = regionPathOf(footballLeagues()[0])
  const page = await app.open({ path: `${region}/999999-nothing` })
  await contentOf(page, 'sport-region').waitFor()
  expect(page.url()).not.toContain('999999')
  // "1a" starts with a digit but is no number. It must not be read as league 1, nor be treated
  // like the unknown 999999, which leads to the region.
  await page.goto(`${app.address}/#${region}/1a-nothing`)
  await page.locator('.content-wrap--not-found').waitFor({ state: 'attached' })
})

it('says why a vanished event has led to its league, until the notice is closed', async () => {
  const [league, other] = footballLeagues()
  app.expectComplaint(/status of 400/)
  const page = await app.open({ path: '/live' })
  await page.locator('.price-button').first().waitFor()
  // The page first stands on the other league, so the title awaited below can only come from the
  // redirect.
  await page.goto(`${app.address}/#${pathOf(other)}`)
  await prices(page).first().waitFor()

  // This address has the league's url without its id, followed by an event that does not exist.
  await page.goto(`${app.address}/#${regionPathOf(league)}/${league.url}/1-event`)
  await soon(() => title(page)).toBe(league.name.ru)
  // The notice has to outlast a refresh of the state; only its close button may remove it.
  await refresh(page)
  await prices(page).first().waitFor()
  expect(await page.locator('.redirect-info').isVisible()).toBe(true)
  await page.locator('.redirect-info__close').click()
  await soon(() => page.locator('.redirect-info').count()).toBe(0)
})

it.each(['dark', 'light'] as const)('shows statistics and bracket at 320 px in the %s theme', async (theme) => {
  // Has to be set before the page opens.
  app.backend.world.isDeveloper = true
  const page = await app.open({ path: pathOf(footballLeagues()[0]), theme, width: 320 })
  await prices(page).first().waitFor()
  await page.locator('.league-progress').waitFor()
  await page.locator('[data-test-el=switcher-option][data-test-attr-id=statistic]').click()
  await soon(() => page.locator('.statistic-section').count()).toBe(5)

  const rounds = page.locator('.playoff-round')
  expect(await rounds.count()).toBe(2)
  await page.locator('.league-playoff + .show-all-button').click()
  await soon(() => rounds.count()).toBeGreaterThan(2)
  // Collects the vertical middle of each block, column by column, in page coordinates of the
  // current view.
  const middles = await rounds.evaluateAll((columns) =>
    columns.map((column) =>
      [...column.querySelectorAll('.playoff-block')].map((block) => {
        const { top, bottom } = block.getBoundingClientRect()
        return (top + bottom) / 2
      }),
    ),
  )
  // Takes the first two blocks of the first round and the first block of the second. That block
  // must sit midway: with middles at 100 and 200 it belongs at 150, give or take less than half a
  // pixel.
  const [[upper = 0, lower = 0] = [], [fed = 0] = []] = middles
  expect(fed).toBeCloseTo((upper + lower) / 2, 0)
  // Nothing may stick out sideways and make the document scroll at this width.
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(320)
  await soon(() => violationsOn(page)).toEqual([])

  const card = page.locator('.playoff-details')
  const final = page.locator('.playoff-block').last()
  await page.locator('.playoff-block').first().click()
  // Opening the second card must close the first, and the refresh must leave the second open,
  // hence a count of exactly one.
  await final.click()
  await refresh(page)
  await soon(() => card.count()).toBe(1)
  const cornerOf = async (box: typeof card) => {
    const { x = 0, y = 0 } = (await box.boundingBox()) ?? {}
    return { x: Math.round(x), y: Math.round(y) }
  }
  // Both corners are measured again at each try, since the card may still be moving. Its top has
  // to meet the top of the final's block within one pixel.
  await soon(async () => Math.abs((await cornerOf(card)).y - (await cornerOf(final)).y)).toBeLessThanOrEqual(1)
  // The largest x that passes is 100, as 100 + 220 = 320, the right edge of the screen.
  expect((await cornerOf(card)).x + 220).toBeLessThanOrEqual(320)
  await card.click()
  await card.waitFor({ state: 'detached' })
})
