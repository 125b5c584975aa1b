import { setTimeout as sleep } from 'node:timers/promises'
import type { Locator, Page } from 'playwright-core'
import { noop } from '@/core/async'

/** The application drops a tap that comes sooner, on the spot of the last one, if something else lies there by then. */
const readingTime = 400
const sameSpot = 30

const lastTaps = new WeakMap<Page, number>()
const patched = new WeakSet<object>()

declare global {
  interface Window {
    lastTap?: { x: number; y: number }
  }
}

const notePlace = () => addEventListener('click', ({ clientX: x, clientY: y }) => (window.lastTap = { x, y }), true)

const isInFrame = (target: Locator) => String(target).includes('.contentFrame()')

/** `aim` does all that the tap will do, but taps nothing: it scrolls, and the target may come to lie where the last was. */
async function waitUntilRead(target: Locator, aim: () => Promise<void>): Promise<void> {
  const page = target.page()
  const readAt = (lastTaps.get(page) ?? 0) + readingTime
  if (Date.now() > readAt) return
  // In a frame the trial has once pressed after all. What comes under the finger there is not dropped anyway.
  if (!isInFrame(target)) await aim()
  const box = await target.boundingBox()
  // Nothing in a page that has just been opened anew.
  const last = await page.evaluate(() => window.lastTap).catch(noop)
  if (!box || !last) return
  const way = Math.hypot(last.x - box.x - box.width / 2, last.y - box.y - box.height / 2)
  if (way < sameSpot) await sleep(Math.max(0, readAt - Date.now()))
}

/** A journey taps faster than anybody reads. On one spot it now takes the time of a customer who does. */
export async function tapAtReadingSpeed(page: Page): Promise<void> {
  await page.addInitScript(notePlace)
  const locators = Object.getPrototypeOf(page.locator('html')) as Pick<Locator, 'tap' | 'click'>
  if (patched.has(locators)) return
  patched.add(locators)
  for (const way of ['tap', 'click'] as const) {
    const act = locators[way]
    locators[way] = async function (this: Locator, options) {
      await waitUntilRead(this, () => act.call(this, { ...options, trial: true }))
      await act.call(this, options)
      lastTaps.set(this.page(), Date.now())
    }
  }
}
