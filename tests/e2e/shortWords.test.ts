import { expect, it } from 'vitest'
import { useApp } from './app'

const apps = { ru: useApp({ line: { frozen: true } }), en: useApp({ language: 'en', line: { frozen: true } }) }

/** The words that have no room. Names of customers and competitors may end in dots, so these do not count. */
const findCutWords = () =>
  [...document.querySelectorAll<HTMLElement>('[class*=__item-name], [class*=__label]')]
    .filter((label) => label.offsetParent && label.scrollWidth > label.clientWidth + 1)
    .map(({ className, textContent }) => `${className}: ${textContent.trim()}`)

/** Their clamp cuts by lines, and letters may hang a little over the end of theirs. */
const findCutPeriods = () =>
  [...document.querySelectorAll('.live-progress__stage')]
    .filter((period) => period.scrollHeight > period.clientHeight + 8)
    .map(({ textContent }) => textContent)

it.each([
  ['ru', 412],
  ['ru', 320],
  ['en', 412],
  ['en', 320],
] as const)(
  'cuts no words of the home page, of Sports, of the menu and of Live, in "%s" on %i pixels',
  async (language, width) => {
    const page = await apps[language].open({ path: '/?home', width, isPlain: true })
    await page.locator('.sport-event-list-league-headline__label').first().waitFor()
    expect.soft(await page.evaluate(findCutWords)).toEqual([])

    await page.evaluate(() => (location.hash = '#/bets'))
    await page.locator('.sport-event-list-filter__item-name').first().waitFor()
    expect.soft(await page.evaluate(findCutWords)).toEqual([])

    await page.getByRole('button', { name: 'Меню' }).click()
    await page.locator('.sidebar--visible .menu-item__label').first().waitFor()
    expect.soft(await page.evaluate(findCutWords)).toEqual([])

    await page.evaluate(() => (location.hash = '#/live'))
    await page.locator('.content-wrap--sportline-live-events .live-progress__stage').first().waitFor()
    expect.soft(await page.evaluate(findCutPeriods)).toEqual([])
  },
)
