/*
 * Works the back end's own pages as somebody at a desk would, and looks for the effect in the
 * page, in the opened application or in the back end's objects. The tests share one back end with
 * a frozen line, and each enters through `openSection`.
 */
import { expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp({ line: { frozen: true } })

async function openSection(title: string) {
  // `app.open` supplies the narrow window with its console watched; the page then leaves the
  // application for the desk.
  const page = await app.open({ width: 320 })
  await page.goto(`${app.address}/backend`)
  await page.getByRole('link', { name: title }).click()
  return page
}

it('fits a small phone in every section', async () => {
  const page = await openSection('Customers')
  for (const link of await page.getByRole('link').all()) {
    // The wait starts before the click, so a quick answer is not missed. The body and one more
    // frame are awaited too, because the width means something only once the section is drawn.
    const answer = page.waitForResponse(`**/sections/${(await link.getAttribute('href'))?.slice(1)}?*`)
    await link.click()
    await (await answer).finished()
    await page.evaluate(() => new Promise(requestAnimationFrame))
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(320)
  }
})

it('opens the application in a window of its own, as the chosen customer', async () => {
  const page = await openSection('Customers')
  const opened = page.waitForEvent('popup')
  await page.getByRole('listitem').filter({ hasText: '1000008' }).getByRole('button', { name: 'Open' }).click()
  const phone = await opened
  expect(await phone.getByText('640').first().textContent()).toContain('₽')
})

it('keeps a typed price over its refreshes, and sets it', async () => {
  const page = await openSection('Line')
  const [selection] = app.backend.line.selections('LIVE')
  // The comma ends the number, so event 12 does not also find 123.
  const row = page.getByRole('listitem').filter({ hasText: `${selection?.event},` })
  await row.getByLabel('Price').fill('7.5')
  app.backend.line.suspend(selection?.event ?? 0)
  // This button shows that the row has been redrawn. Enter then goes to whatever has the focus, so
  // the refresh must have kept the cursor in the price as well as its text.
  await row.getByRole('button', { name: 'Reopen' }).waitFor()
  await page.keyboard.press('Enter')
  await expect.poll(() => app.backend.line.offer(selection?.runner ?? 0)?.price).toBe(7.5)
})

it('takes a customer through the desks of identification and verification', async () => {
  const customer = app.backend.world.customers.find('1000006')
  const page = await openSection('Identification')
  // The locator is evaluated at each use, so it finds the customer's row in the verification
  // section too.
  const row = page.getByRole('listitem').filter({ hasText: '1000006:' })
  await page.getByLabel('Situation').selectOption('submitted')
  await page.getByRole('button', { name: 'Put into this situation' }).click()
  await row.getByRole('button', { name: 'Approve' }).click()
  await row.getByText('may bet').waitFor()
  await page.getByRole('button', { name: 'through the payment centre' }).click()
  await page.getByRole('button', { name: 'state services directly' }).waitFor()

  await page.getByRole('link', { name: 'Verification' }).click()
  await page.getByRole('button', { name: 'Demand verification' }).waitFor()
  await page.getByLabel('Customer').first().selectOption('1000006')
  await page.getByRole('button', { name: 'Demand verification' }).click()
  await row.getByRole('button', { name: 'Refuse' }).click()
  // Reads the customer's record in the back end itself, again and again until the refusal has
  // arrived there.
  await expect.poll(() => customer?.data['verificationStatus']).toBe('FAILED')
})
