import type { Page } from 'playwright-core'

/** Set TOUR_PICTURES to a folder to get a picture of every page. */
export async function takePictures(page: Page, name: string, themes: readonly string[]): Promise<void> {
  const folder = process.env['TOUR_PICTURES']
  if (!folder) return
  for (const theme of themes) {
    await page.evaluate((on) => document.documentElement.classList.toggle('app__theme--light', on), theme === 'light')
    await page.screenshot({ path: `${folder}/${name}-${theme}.png` })
  }
}
