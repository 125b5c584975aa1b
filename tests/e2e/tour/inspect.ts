import { RouteName } from '@/core/routing'
import type { RouteRecord } from '@/shell/router/record'
import type { Page } from 'playwright-core'
import { findBarriers, loadAxe } from '../barriers'
import { findStandstill, isShowing } from './standstill'

/** The developers' tools do not exist for anybody else. */
const endingOnNotFound = new Set<string>([RouteName.ERROR_NOT_FOUND_404, RouteName.DEVTOOLS])

function findBlemishes(): string[] {
  const labels = [...document.querySelectorAll('[aria-label], [alt], [placeholder]')].flatMap((element) =>
    ['aria-label', 'alt', 'placeholder'].map((name) => element.getAttribute(name)),
  )
  const text = [document.title, document.body.innerText, ...labels].join('\n')
  const raw = /\b(?:DUV2|JSP?[A-Z]*|BTR)_\w+|_____|\bundefined\b|\bNaN\b|\[object |\{\{|\$\{/g
  const found = [...new Set(text.match(raw))].map((word) => `shows "${word}"`)
  if (document.documentElement.scrollWidth > 320) found.push(`is ${document.documentElement.scrollWidth} px wide`)
  if (document.querySelector('.load-failure')) found.push('could not be loaded')
  // Android's own Back apart.
  const controls = [...document.querySelectorAll('a[href], button, iframe')]
  if (!controls.some((control) => control.checkVisibility())) found.push('has no way out')
  return found
}

/** Half of all addresses lead to the login or home, which axe sees at their own stops. */
async function isSeenElsewhere(page: Page, route: RouteRecord): Promise<boolean> {
  const others = [RouteName.LOGIN, RouteName.HOME].filter((name) => name !== route.name)
  const shown = await Promise.all(others.map((name) => isShowing(page, name)))
  return shown.includes(true) && (await page.getByRole('dialog').count()) === 0
}

/** All that is wrong with what an address of this route has opened in a window 320 px wide. */
export async function inspect(page: Page, route: RouteRecord): Promise<string[]> {
  const faults = await findStandstill(page)
  // Rare texts are asked for when they are first shown, and labels by a request of their own.
  await page
    .getByText('_____')
    .filter({ visible: true })
    .or(page.locator('[aria-label*="_____"], [alt*="_____"], [placeholder*="_____"]'))
    .first()
    .waitFor({ state: 'detached', timeout: 10_000 })
    .catch(() => {})
  faults.push(...(await page.evaluate(findBlemishes)))
  if (!endingOnNotFound.has(route.name) && (await isShowing(page, RouteName.ERROR_NOT_FOUND_404)))
    faults.push('is not found')
  if (await isSeenElsewhere(page, route)) return faults

  // The frame's own heading comes after the first screen. When it stays away, axe says so.
  const headings = page.locator('h1')
  await headings
    .first()
    .waitFor({ state: 'attached', timeout: 20_000 })
    .catch(() => {})
  if ((await headings.count()) > 1) faults.push(`has the headings ${(await headings.allTextContents()).join(', ')}`)
  await loadAxe(page)
  return [...faults, ...(await findBarriers(page))]
}
