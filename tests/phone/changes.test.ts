// What changes around an installation: its version, the back end's domain, what the phone can do.
import { expect, it, onTestFinished, vi } from 'vitest'
import { demand } from '../../backend/verification/state'
import type { SiteConfig } from '../../src/api'
import { serve, useApp } from '../e2e/app'
import { button, logIn } from '../e2e/logIn'
import { takePhone } from './phone'

const app = useApp({ isPackaged: true, line: { frozen: true } })

/** The server's settings differ in these until the test ends. */
function changeSiteConfig(changes: Partial<Record<keyof SiteConfig, object>>) {
  const { demo } = app.backend.world
  // Bound before the spy takes its place. Looked up later, the name would lead to the mock, which
  // would then call itself without end.
  const said = demo.said.bind(demo)
  const spy = vi.spyOn(demo, 'said').mockImplementation((name, language) => {
    const content = said<object>(name, language)
    // The merge is shallow: a changed key replaces its whole value, so whatever else the server
    // had under it is gone for this test.
    return name === 'site-config' ? { ...content, ...changes } : content
  })
  // The back end serves all tests of the file, so the changed settings would otherwise reach the
  // next one.
  onTestFinished(() => spy.mockRestore())
}

it('installs a mandatory update, and locks nobody out whose phone does not tell its version', async () => {
  app.packaged.settings = { apkUpdate: { isEnabled: true } }
  const update = {
    apkStorageUrl: 'https://files.example/apk',
    apkName: 'zarn-99.apk',
    appVersion: '99.0',
    isUpdateAvailable: true,
    isApkUpdateMandatory: true,
  }
  changeSiteConfig({ mobileAppCordova: { mobileAppUpdateConfigGeneric: update } })
  const phone = await takePhone(app)
  let page = await phone.start()
  await button(page, 'Обновить').tap()
  // The outer array stands for the list of calls, so a second installation by then would not
  // match.
  await expect
    .poll(() => phone.callsOf('packageInstaller.install'))
    .toEqual([[expect.stringContaining('zarn-99.apk'), 'com.rorado.dovaze5']])

  // The mandatory update is still on offer here. Without the plug-in the page has no version to
  // compare with 99.0, where the bridge would have said 6.69.3.
  page = await phone.start({ missing: ['appVersion'], path: '/about' })
  await page.getByText('О компании').first().waitFor()
  // A count of zero would pass at once, so the page first gets the time in which a dialog could
  // appear.
  await page.waitForLoadState('networkidle')
  expect(await page.getByRole('dialog').count()).toBe(0)
})

it('opens a page for the first time after a new version has taken the place of the old one', async () => {
  app.expectComplaint(/404|dynamically imported module|preload CSS/)
  const phone = await takePhone(app)
  const page = await phone.start({ path: '/about' })
  await page.getByText('О компании').first().waitFor()
  await page.waitForLoadState('networkidle')
  // Swapped only once the first page has come to rest, so that what fails is the loading of the
  // registration page and not the start.
  app.packaged.isReplaced = true
  await phone.link('https://zarn.example/registration')
  // The first attempt ends in an alert. Its button has to lead on to the page that the link asked
  // for.
  await page.getByRole('alert').getByRole('button', { name: 'Повторить' }).tap()
  await page.locator('.registration input[type=tel]').first().waitFor()
  expect(phone.route()).toBe('/registration')
})

it('goes over to the mirror, with the saved login, when the back end is gone at the next start', async () => {
  app.expectComplaint(/ERR_|WebSocket|^LOGGING CALLED WITH DEFAULT PARAMETERS/)
  // A second server before the same back end: the customer and the login made at the first address
  // are known at this one too.
  const mirror = await serve(app.backend, { isSecure: true })
  onTestFinished(async () => {
    await mirror.close()
  })
  app.packaged.settings = {
    backup: { isEnabled: true, domainBackupSchemes: 'd,a,g,m,c,p', storage: '', listKinds: [] },
  }
  const reserve = { domain: mirror.address, blockedSource: '', status: '' }
  changeSiteConfig({ mobileBlocks: { mobileReserveDomains: [reserve] } })

  const phone = await takePhone(app)
  let page = await phone.start({ path: '/login' })
  await logIn(page, '1000001')
  await page.getByRole('banner').getByText('₽').waitFor()
  // The address must have reached the application's list before the main server goes down, because
  // after that nobody there can tell it.
  await expect
    .poll(() => page.evaluate(() => window.NativeApp!.config.allDomains()))
    .toContainEqual(expect.objectContaining({ domain: mirror.address }))

  app.server.isDown = true
  // Nobody logs in here. The balance in the banner shows that the saved login has come along to
  // the other address.
  page = await phone.start()
  await page.getByRole('banner').getByText('₽').waitFor()
  expect(await page.evaluate(() => window.NativeApp!.config.appOrigin)).toBe(mirror.address)
})

it("checks the identity in the page when the phone's own check does not start, also on a weak line", async () => {
  app.expectComplaint(/Failed runCustomerVerification|ERR_FAILED|dynamically imported module/)
  demand(app.backend.world, app.backend.world.customers.find('1000001')!, 'service')
  const phone = await takePhone(app, { customer: '1000001' })
  // The bridge waits 1000 ms and then throws the reason. That second also leaves time to set up
  // the route below before the page turns to its own check.
  const page = await phone.start({
    path: '/profile/settings/verify',
    moods: { 'identityVerification.launch': { after: 1000, fails: 'Not initialised' } },
  })
  // Only the first request for the script is cut off. The retry finds the line open again and gets
  // the form.
  await page.route('**/assets/identitySdk*', (route) => route.abort(), { times: 1 })
  await page.getByRole('alert').getByRole('button', { name: 'Повторить' }).tap()
  const form = page.frameLocator('#sumsub-websdk-container iframe')
  await form.getByRole('button', { name: 'Пройти проверку', exact: true }).waitFor()
  expect(phone.route()).toBe('/profile/settings/verify')
})
