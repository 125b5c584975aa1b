import { expect, it } from 'vitest'
import { findBarriers, useGallery } from './gallery'

const openGallery = useGallery()

it('shows every control without barriers, complaints or a wider page than the smallest phone', async () => {
  const { page, complaints } = await openGallery()
  expect(await findBarriers(page)).toEqual([])
  expect(complaints).toEqual([])
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(320)
}, 90_000)

it('opens every dialog without barriers or complaints', async () => {
  const { page, complaints } = await openGallery('modals')
  const names = await page.locator('.story-case').first().getByRole('button').allTextContents()
  expect(names).toContain('question')
  for (const name of names) {
    // The dialog before covers the buttons, and not all of them can be closed from outside.
    await page.getByRole('button', { name, exact: true, includeHidden: true }).dispatchEvent('click')
    const dialog = page.locator(name === 'tooltip' ? '.tooltip' : '.modal').first()
    await dialog.waitFor()
    expect({ name, barriers: await findBarriers(page) }).toEqual({ name, barriers: [] })
  }
  expect(complaints).toEqual([])
}, 90_000)
