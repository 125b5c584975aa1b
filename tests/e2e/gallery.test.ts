/*
 * Drives the stories of the gallery on a page as narrow as a small phone. Every test opens a page
 * of its own, along with a live list of complaints that fills from the first navigation on, so
 * whatever a test compares at its end covers all its steps. Layout is measured inside the browser,
 * and barriers are looked for in the states that a test has brought about.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { findBarriers } from './barriers'
import { useGallery } from './gallery'

const openGallery = useGallery()

/** Texts in a box that has no room for their longest word, with its class. */
const findSqueezedTexts = (page: Page) =>
  page.evaluate(() => {
    const squeezed: string[] = []
    const range = document.createRange()
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
    while (texts.nextNode()) {
      // A range measures the text itself and not its element. Wrapped text is as wide as its
      // widest line, so it sticks out only where a word cannot break.
      range.selectNodeContents(texts.currentNode)
      const { width } = range.getBoundingClientRect()
      for (let box = texts.currentNode.parentElement; box; box = box.parentElement) {
        const { display, overflowX, position, visibility } = getComputedStyle(box)
        // From a box that clips, scrolls or leaves the flow upwards, the width of the text no
        // longer presses on the layout, so the walk ends before that box is measured.
        if (visibility === 'hidden' || overflowX !== 'visible' || ['absolute', 'fixed'].includes(position)) break
        // Inline boxes and `contents` have no width to compare. The one pixel allows for rounding:
        // in a box of 100, a text of 100.6 passes and one of 102 is reported.
        if (['inline', 'contents'].includes(display) || width <= box.getBoundingClientRect().width + 1) continue
        squeezed.push(`${box.className}: ${texts.currentNode.textContent}`)
        break
      }
    }
    return squeezed
  })

it('shows every control without barriers, complaints, squeezed texts or a wider page than the smallest phone', async () => {
  const { page, complaints } = await openGallery()
  expect(await findBarriers(page)).toEqual([])
  expect(complaints).toEqual([])
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(320)
  expect(await findSqueezedTexts(page)).toEqual([])
}, 240_000)

it('takes a whole form from its first fault to the refusal of the server', async () => {
  const { page, complaints } = await openGallery('VForm')
  const nickname = page.getByLabel('Псевдоним')
  const email = page.getByLabel('Электронная почта')
  // With the browser's own validation, Enter would never reach the form from here.
  await email.fill('ab c')
  await email.press('Enter')
  await page.getByText('Проверьте поле «электронная почта»').waitFor()
  // A refused form has to lead the customer to the field at fault, here the one that Enter was
  // pressed in.
  expect(await page.locator(':focus').getAttribute('name')).toBe('email')

  await nickname.fill('Сурок')
  await email.fill('a@example.com')
  await page.getByLabel('Телефон', { exact: true }).fill('9123456789')
  await page.getByLabel('Мне есть 18 лет').press('Space')
  await email.press('Enter')
  await page.getByText('такой псевдоним уже занят').waitFor()
  expect(await findBarriers(page)).toEqual([])
  // One more letter makes the refusal out of date, so it must go without another submit.
  await nickname.pressSequentially('2')
  await page.getByText('такой псевдоним уже занят').waitFor({ state: 'detached' })
  expect(complaints).toEqual([])
})

it('opens every dialog without barriers or complaints', async () => {
  const { page, complaints } = await openGallery('modals')
  // Read before any dialog is open, from the first case alone, so the loop keeps to a fixed list
  // of names.
  const names = await page.locator('.story-case').first().getByRole('button').allTextContents()
  expect(names).toContain('question')
  for (const name of names) {
    // The dialog before covers the buttons, and not all of them can be closed from outside.
    await page.getByRole('button', { name, exact: true, includeHidden: true }).dispatchEvent('click')
    const dialog = page.locator(name === 'tooltip' ? '.tooltip' : '.modal').first()
    await dialog.waitFor()
    // The name stands on both sides only so that a failure tells which dialog has the barrier.
    expect({ name, barriers: await findBarriers(page) }).toEqual({ name, barriers: [] })
  }
  expect(complaints).toEqual([])
})
