/*
 * Checks the choice of a package by tables, and the loop of questions and installs on fake timers.
 * For the loop, startOffers stands in a phone, runs the offers in an effect scope and delivers the
 * settings, so a case begins after the first check. It must stop the scope at its end, or the
 * interval and the watchers would live on.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { logger } from '@/core/logging'
import { receiveSiteConfig } from '@/core/app/testing/receiveSiteConfig'
import { standInPhone } from '@/device/testing/standInPhone'
import { offerUpdates } from '.'
import { findUpdate, isNewer, type ApkUpdateSettings } from './findUpdate'

const settings: ApkUpdateSettings = {
  apkStorageUrl: 'https://files.test/apk/',
  apkName: 'zarn-6.70.apk',
  appVersion: '6.70',
  isUpdateAvailable: true,
  isApkUpdateMandatory: false,
}

// A missing place counts as 0, so 6.69 equals 6.69.0. "soon" becomes NaN, which differs from 0 but
// is not above it.
it.each([
  { version: '6.69.10', than: '6.69.9', newer: true },
  { version: '6.69.9', than: '6.69.10', newer: false },
  { version: '6.70', than: '6.69.9', newer: true },
  { version: '6.69', than: '6.69.0', newer: false },
  { version: '7', than: '6.99.99', newer: true },
  { version: 'soon', than: '6.69', newer: false },
])('$version is newer than $than: $newer', ({ version, than, newer }) => {
  expect(isNewer(version, than)).toBe(newer)
})

// The slash that ends the folder is dropped before the name is joined. "../x.apk" fails because a
// name may not begin with a dot.
it.each([
  { what: 'the common package', common: settings, own: null, url: 'https://files.test/apk/zarn-6.70.apk' },
  {
    what: 'the customer’s own before it',
    common: settings,
    own: { ...settings, apkName: 'own.apk' },
    url: 'https://files.test/apk/own.apk',
  },
  {
    what: 'the common one when there is none for the customer',
    common: settings,
    own: { ...settings, apkName: 'own.apk', isUpdateAvailable: false },
    url: 'https://files.test/apk/zarn-6.70.apk',
  },
  { what: 'nothing older', common: { ...settings, appVersion: '6.69.3' }, own: null, url: undefined },
  { what: 'nothing insecure', common: { ...settings, apkStorageUrl: 'http://files.test' }, own: null, url: undefined },
  { what: 'nothing beside the folder', common: { ...settings, apkName: '../x.apk' }, own: null, url: undefined },
])('offers $what', ({ common, own, url }) => {
  expect(findUpdate(common, own, '6.69.3')?.url).toBe(url)
})

it('offers nothing while the phone does not tell its version', () => {
  // By number 6.70 would be newer than 0, so the check for "0" has to come before the comparison.
  expect(findUpdate({ ...settings, isApkUpdateMandatory: true }, null, '0')).toBeUndefined()
})

async function startOffers({
  isMandatory = false,
  answers,
  failures = 0,
  isEnabled = true,
}: {
  isMandatory?: boolean
  answers: boolean[]
  failures?: number
  isEnabled?: boolean
}) {
  vi.useFakeTimers()
  vi.spyOn(logger, 'error').mockImplementation(() => {})
  const install = vi.fn(async () => {
    // The running call is already counted: with 2 failures, calls 1 and 2 throw and the third
    // succeeds.
    if (install.mock.calls.length <= failures) throw new Error('refused')
  })
  const files = { choose: async () => null, read: async () => new Blob(), download: async () => 'file:///x.apk' }
  const appVersion = { version: '6.69.3' }
  standInPhone({ packageInstaller: { install }, files, appVersion }, { apkUpdate: { isEnabled } })
  // The refusal after the last answer ends the loop; a mandatory update would otherwise be asked
  // for without end.
  const ask = vi.fn(async () => answers.shift() ?? false)
  const scope = effectScope()
  scope.run(() => offerUpdates({ ask, loading: () => ({ title: 'Loading', message: '' }) }))
  const receive = () =>
    receiveSiteConfig({
      mobileAppCordova: {
        dovaze5UpdateCheckPeriod: 100_000,
        mobileAppUpdateConfigGeneric: { ...settings, isApkUpdateMandatory: isMandatory },
      },
    })
  await receive()
  // Moves no time on, but lets the pending promises of the check run.
  await vi.advanceTimersByTimeAsync(0)
  return { ask, install, scope, receive }
}

it('offers a postponed update again with the next period and not before', async () => {
  const { ask, install, scope, receive } = await startOffers({ answers: [false, true] })
  await receive()
  await vi.advanceTimersByTimeAsync(99_999)
  expect(ask).toHaveBeenCalledOnce()
  // The period of 100,000 ms is above the floor of 60,000, so it holds unchanged and ends with
  // this millisecond.
  await vi.advanceTimersByTimeAsync(1)
  expect(ask).toHaveBeenCalledTimes(2)
  expect(install.mock.calls).toEqual([['file:///x.apk', 'com.rorado.dovaze5']])
  scope.stop()
})

// When mandatory, two failed installs and a successful one use up three answers, and the fourth
// question is refused. Otherwise the first question has already postponed the update, so the
// failure ends the loop.
it.each([
  { isMandatory: true, asked: 4 },
  { isMandatory: false, asked: 1 },
])('asks again at once after a failure only when it must (mandatory: $isMandatory)', async ({ isMandatory, asked }) => {
  const { ask, scope } = await startOffers({ isMandatory, answers: [true, true, true], failures: 2 })
  expect(ask).toHaveBeenCalledTimes(asked)
  scope.stop()
})

it('asks again when the customer backs out of the installer of a mandatory update', async () => {
  const { ask, install, scope } = await startOffers({ isMandatory: true, answers: [true] })
  expect(install).toHaveBeenCalledOnce()
  // The version is still 6.69.3 after the installer returns, so the same update is found again.
  expect(ask).toHaveBeenCalledTimes(2)
  scope.stop()
})

it('offers nothing while it is switched off', async () => {
  const { ask, scope } = await startOffers({ answers: [true], isEnabled: false })
  expect(ask).not.toHaveBeenCalled()
  scope.stop()
})
