import { times } from 'lodash-es'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { useApp } from '../app'
import { allStops, customer } from './addresses'
import { findStandstill } from './standstill'
import { inLegs, smallPhone, startAnew, windowCount } from './windows'

const app = useApp({ isPackaged: true, language: 'en', line: { frozen: true } })

/** `npm run tour` opens every route, and any other run a fourth of them. */
const isWhole = process.env['npm_lifecycle_event'] === 'tour'
const stops = allStops.filter((_stop, index) => isWhole || index % 4 === 0)

/** These are in the language of the build, which is Russian here whatever the server speaks, or fixed terms. */
const ofTheBuild =
  /^(?:Меню|Разделы|Быстрый переход|Эта версия приложения .*|Пожалуйста, скачайте .*|От \d+ ₽|\d+ фриспинов.*)$/

function findRussianLines(): string[] {
  const labels = [...document.querySelectorAll('[aria-label], [alt], [placeholder]')].flatMap((element) =>
    ['aria-label', 'alt', 'placeholder'].map((name) => element.getAttribute(name) ?? ''),
  )
  const lines = [document.title, ...document.body.innerText.split('\n'), ...labels]
  return [...new Set(lines)].filter((line) => /[а-яё]/i.test(line))
}

it.each(inLegs(stops))('shows an English customer no Russian on %s', { timeout: 600_000 }, async (_name, leg) => {
  const stopsLeft = leg.values()
  async function walk() {
    let page: Page | undefined
    for (const { addressIn } of stopsLeft) {
      // The page before may have logged out.
      await page?.request.post(`${app.serverAddress}/backend/session`, { data: { login: customer } })
      const path = addressIn(app.backend.world)
      page = await (page ? startAnew(page, path) : app.open({ ...smallPhone(customer), path }))
      await findStandstill(page)
      const lines = await page.evaluate(findRussianLines)
      expect
        .soft(
          lines.filter((line) => !ofTheBuild.test(line)),
          path,
        )
        .toEqual([])
    }
  }
  await Promise.all(times(windowCount, walk))
})
