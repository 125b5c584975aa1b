import { expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp()

it('opens as a guest, with the menu that the server sends', async () => {
  const page = await app.open({ path: '/live' })
  await page.getByRole('banner').waitFor()
  expect(await page.getByRole('navigation').getByRole('link').count()).toBeGreaterThan(3)
  expect(await page.title()).not.toBe('')
})

it('opens as a customer', async () => {
  const page = await app.open({ customer: '1000001', path: '/profile' })
  await page.getByText('UserProfileRoutePage').waitFor()
  expect(new URL(page.url()).hash).toBe('#/profile')
})

it('says within seconds that there is no connection, and starts once there is one', async () => {
  app.expectComplaint(/Failed to load resource|ERR_|ApiConnectionError|Start App Error/)
  app.backend.mishaps.add({ kind: 'offline' })
  const page = await app.open({ path: '/live' })
  await page.getByText('Ошибка соединения').waitFor({ timeout: 10_000 })

  app.backend.mishaps.clear()
  await page.getByRole('button', { name: 'Обновить' }).click()
  await page.getByRole('banner').waitFor()
  await page.getByRole('navigation').waitFor()
  expect(await page.getByText('Ошибка соединения').count()).toBe(0)
})
