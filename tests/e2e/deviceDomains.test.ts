/*
 * Runs two backends side by side and checks that the application moves to the second when the
 * first one dies, and that it repairs its database of domains. The main server's configuration is
 * changed to name the second, the customer switches the use of backup domains on, and the main
 * server then goes offline. The journal of the second backend shows who has asked it and how often
 * it had a login.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import type { SiteConfig } from '../../src/api'
import { Backend } from '../../backend/server'
import { serve, useApp } from './app'

// Only a secure domain may take over.
const app = useApp({ isSecure: true })
const backup = new Backend({ seed: 2 })
let backupSite: Awaited<ReturnType<typeof serve>>
beforeAll(async () => {
  backupSite = await serve(backup, { isSecure: true })
})
afterAll(async () => {
  await backupSite.close()
  await backup.close()
})

const login = '1000001'

/** The main server names the other domain for hard times. */
function nameReserveDomain() {
  const { demo } = app.backend.world
  // Bound before the spy takes its place, so the replacement can ask the original without calling
  // itself.
  const said = demo.said.bind(demo)
  vi.spyOn(demo, 'said').mockImplementation((name, language) => {
    if (name !== 'site-config') return said(name, language)
    const reserve = { domain: backupSite.address, blockedSource: '', status: '' }
    // Everything else in the configuration stays; only the blocks are replaced, with the second
    // server as their one reserve.
    return { ...said<SiteConfig>(name, language), mobileBlocks: { mobileReserveDomains: [reserve] } }
  })
}

/** A page that is reloaded at once would lose the choice. */
const waitForKeptChoice = (page: Page) =>
  page.waitForFunction(
    () =>
      new Promise<unknown>((resolve) => {
        const opening = indexedDB.open('lc')
        opening.addEventListener('success', () => {
          // An empty result is no truthy value, so waitForFunction asks again until the choice is
          // stored.
          const asked = opening.result.transaction('common').objectStore('common').get('isBackupEnabled')
          asked.addEventListener('success', () => resolve(asked.result))
          // Closing lets the transaction under way finish first, so the answer still arrives.
          opening.result.close()
        })
      }),
  )

async function openDomainsTab(page: Page) {
  await page.getByRole('tab', { name: 'Backup domains' }).click()
}

it('goes on with another domain when the main one dies, on the same page and logged in', async () => {
  app.expectComplaint(/Failed to load resource|WebSocket connection|^LOGGING CALLED WITH DEFAULT PARAMETERS/)
  // A first try has left its requests there.
  backup.journal.clear()
  nameReserveDomain()
  app.backend.world.isDeveloper = true
  const page = await app.open({ path: '/dev-tools', customer: login })
  await openDomainsTab(page)
  await page.getByText('Use backup domains').click()
  await waitForKeptChoice(page)
  // The other server does not know the present session, so the application needs the login and
  // password to start one there.
  await page.addInitScript((login) => {
    void window.phonePlugins!.keyStore!.set('authData', JSON.stringify({ login, password: 'Pass-1234' }))
  }, login)
  await page.reload()
  const readDomains = () => page.evaluate(() => window.NativeApp!.config.allDomains())
  // The reload is followed by a new start; only when the list holds the second server can the move
  // succeed.
  await expect.poll(readDomains).toContainEqual(expect.objectContaining({ domain: backupSite.address }))
  await openDomainsTab(page)
  await page.getByText(backupSite.address).waitFor()

  // What accompanies the first screen is to find the server still there.
  await page.waitForLoadState('networkidle')
  app.backend.mishaps.add({ kind: 'offline' })
  await page.evaluate(() => (location.hash = '#/about'))
  await page.getByRole('alert').getByRole('button', { name: 'Повторить' }).click()
  await page.getByText('О компании').first().waitFor()
  await expect.poll(() => backup.journal.latest[0]?.customer).toBe(login)

  // The next start begins there, with the session that it has.
  await page.reload()
  await page.getByText('О компании').first().waitFor()
  expect(await page.evaluate(() => window.NativeApp!.config.activeDomain())).toBe(backupSite.address)
  await expect.poll(() => backup.journal.latest[0]?.customer).toBe(login)
  // One login for two starts: after the reload the application has gone on with the session it
  // already had.
  expect(backup.journal.count('doLogin')).toBe(1)
})

it('makes the database of the domains anew when something has left it without its stores', async () => {
  const page = await app.open({ path: '/about' })
  // The same server under another name has databases of its own.
  const address = app.address.replace('127.0.0.1', 'localhost')
  // A script's address has the same origin, and so the same databases, but does not start the
  // application, which would otherwise create its stores first.
  await page.goto(`${address}/scripts/config.js`)
  const openDatabase = () =>
    page.evaluate(
      () =>
        new Promise<string[]>((resolve) => {
          // If there is no database yet, this creates one of version 2. Nobody handles the
          // upgrade, so it is left without stores.
          const opening = indexedDB.open('lc', 2)
          opening.addEventListener('success', () => {
            // An open connection could block the application when it makes the database anew.
            opening.result.close()
            resolve([...opening.result.objectStoreNames])
          })
        }),
    )
  expect(await openDatabase()).toEqual([])
  await page.goto(`${address}/#/about`)
  await page.getByText('О компании').first().waitFor()
  expect(await openDatabase()).toEqual(['common', 'domains'])
})
