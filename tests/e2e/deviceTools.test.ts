/*
 * Runs the built-in developer tools page from both sides of its permission switch. A customer gets
 * the not-found page for its address, and a developer can use its tabs. The switch is a flag in
 * the backend's world, which the second test turns on before it opens a page.
 */
import { afterEach, expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp()
// Backend state outlives a single test, so the flag is put back even when a test fails halfway.
// Otherwise a test that expects a plain customer could start with developer rights.
afterEach(() => void (app.backend.world.isDeveloper = false))

it('hides the tools of developers from customers, also behind a link', async () => {
  const page = await app.open({ path: '/about', customer: '1000001' })
  await page.getByText('О компании').first().waitFor()
  await page.evaluate(() => {
    const link = document.body.appendChild(document.createElement('a'))
    link.href = 'https://zarn.example/dev-tools'
    link.click()
  })
  await page.getByText('Страница не найдена').first().waitFor()
  expect(await page.getByRole('tab').count()).toBe(0)
  await page.goBack()
  await page.getByText('О компании').first().waitFor()

  // The added query makes the address differ in more than its hash, so the browser loads the
  // document anew. This checks a cold start at the address, not only a navigation inside the
  // running application.
  await page.goto(`${app.address}/?again#/dev-tools`)
  await page.getByText('Страница не найдена').first().waitFor()
  expect(await page.getByRole('tab').count()).toBe(0)
})

it('lets developers change the language and the theme, and see that errors reach the server', async () => {
  app.expectComplaint(/Devtools error/)
  app.backend.world.isDeveloper = true
  const page = await app.open({ path: '/dev-tools' })
  await page.getByRole('tab', { name: 'Interface' }).click()
  await page.getByLabel('Language').selectOption('en_US')
  await page.locator('html[lang=en]').waitFor()
  await page.emulateMedia({ colorScheme: 'light' })
  await page.getByRole('button', { name: 'Theme: AUTO' }).click()
  await page.locator('html.app__theme--light').waitFor()

  const records = () => app.backend.journal.count('doSaveLog')
  // The journal may already hold logs from starting up, so the test looks for growth, not for a
  // fixed number.
  const before = records()
  await page.getByRole('tab', { name: 'Native actions' }).click()
  await page.getByRole('button', { name: 'Log an error' }).click()
  await expect.poll(records).toBeGreaterThan(before)
})
