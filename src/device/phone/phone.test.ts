/*
 * Drives the phone functions of the page against plug-ins that each test makes up and hands to
 * `standInPhone`. A later call of it replaces the earlier plug-ins, so one test can take a
 * function through success, failure and a missing plug-in in turn. Tests that care about logging
 * call `hearLog` first and compare the gathered lines at the end, where the order of the lines
 * follows the order of the steps. The identity check alone runs on a fake clock, because its
 * outcome depends on a time limit.
 */
import { expect, it, vi } from 'vitest'
import { isFile, sleep } from '@/core/async'
import { logger } from '@/core/logging'
import type { PhonePlugins } from '@/device/plugins'
import { standInPhone } from '@/device/testing/standInPhone'
import {
  changeNavbarColor,
  changeStatusBarColor,
  copyToClipboard,
  downloadFile,
  getAutoTheme,
  getFile,
  getFileList,
  getPhotoFile,
  hideSplashscreen,
  initNativeErrorReporting,
  initSumSub,
  isAppInstalled,
  onAppResume,
  verifyAndroidRecaptcha,
  watchSms,
} from '.'
import { fileNameOf } from './namedFile'

type FilesPlugin = NonNullable<PhonePlugins['files']>

/**
 * Silences the logger and keeps the level and the first argument of each call. Details passed
 * after the text, such as the error itself, do not show up in the lines. Call it before the step
 * that logs.
 */
function hearLog() {
  const lines: string[] = []
  for (const level of ['info', 'warn', 'error'] as const) {
    vi.spyOn(logger, level).mockImplementation((text) => void lines.push(`${level} ${String(text)}`))
  }
  return lines
}

/**
 * Working answers for choosing, reading and downloading. The spread comes last, so a test replaces
 * just the function that it wants to behave differently.
 */
const filesOf = (plugin: Partial<FilesPlugin>): FilesPlugin => ({
  choose: async () => ({ uri: 'content://7', name: 'passport.png', mediaType: 'image/png' }),
  read: async () => new Blob(['picture']),
  download: async ({ target }) => `file:///${target}`,
  ...plugin,
})

// The name has to stay a plain one in the target folder: encoded slashes must not carry a path
// into it, and leading dots and the null character go. A lone "%" is no valid escape, yet the name
// survives. Where nothing is left, it is "file".
it.each([
  { address: 'https://a.test/files/report%201.pdf?x=1#p', name: 'report 1.pdf' },
  { address: 'https://a.test/..%2F..%2Fetc%2Fpasswd', name: 'passwd' },
  { address: 'https://a.test/..%5C.hidden', name: 'hidden' },
  { address: 'https://a.test/100%', name: '100%' },
  { address: 'https://a.test/a%00b.txt', name: 'ab.txt' },
  { address: 'https://a.test/...', name: 'file' },
  { address: 'https://a.test/', name: 'file' },
])('a file from $address is named $name', ({ address, name }) => {
  expect(fileNameOf(address)).toBe(name)
})

it('gives the chosen file with its name and type, also as the list of an input', async () => {
  vi.stubGlobal('FileNative', File)
  standInPhone({ files: filesOf({}) })
  // The blob from `read` has no type of its own, so name and type must come from the answer of
  // `choose`. The size is the 7 bytes of "picture".
  expect(await getFile('image/*')).toMatchObject({ name: 'passport.png', type: 'image/png', size: 7 })
  expect((await getFileList())?.[0]).toMatchObject({ name: 'passport.png' })
})

it('gives no file when none is chosen, readable or to be had at all', async () => {
  const log = hearLog()
  standInPhone({ files: filesOf({ choose: async () => null }) })
  expect(await getFileList()).toBeNull()
  // Choosing nothing is no failure and leaves no line. This has to be checked here, as the next
  // two steps add a warning each.
  expect(log).toEqual([])
  standInPhone({ files: filesOf({ read: () => Promise.reject(new Error('gone')) }) })
  expect(await getFile()).toBeNull()
  standInPhone()
  expect(await getFile()).toBeNull()
  expect(log).toEqual(['warn Failed to receive file', 'warn Failed to receive file'])
})

it('gives the photo, nothing after a cancelled one, and the failure of an unreadable one', async () => {
  const log = hearLog()
  const failure = { code: 1, message: 'File not found' }
  // The address carries a query, which must not end up in the name: "17.jpg?v=1" becomes "17.jpg".
  const camera = { getPicture: async () => 'file:///cache/17.jpg?v=1' }
  standInPhone({ camera, files: filesOf({}) })
  // Without the web view's own constructor the blob itself carries the name.
  const photo = await getPhotoFile()
  expect(photo).toMatchObject({ name: '17.jpg', type: 'image/jpeg' })
  expect(isFile(photo)).toBe(true)
  standInPhone({ camera, files: filesOf({ read: () => Promise.reject(failure) }) })
  // The promise resolves with the very reason of the failed read instead of rejecting, so a caller
  // has to tell it from a file.
  expect(await getPhotoFile()).toBe(failure)
  standInPhone({ camera: { getPicture: () => Promise.reject('No Image Selected') } })
  expect(await getPhotoFile()).toBeUndefined()
  standInPhone()
  expect(await getPhotoFile()).toBeUndefined()
  // One line for the cancelled picture and one for the missing camera. The failure that was handed
  // back is not logged.
  expect(log).toEqual(['warn [Camera]: No Image Selected', 'warn [Camera]: failed to get photo'])
})

// A refusal, code 20 either bare or in an object, rejects with the untouched reason, unlike the
// other failures of the camera.
it.each([20, { code: 20, message: 'Permission denied' }])('tells who has refused the camera (%j)', async (reason) => {
  standInPhone({ camera: { getPicture: () => Promise.reject(reason) } })
  await expect(getPhotoFile()).rejects.toBe(reason)
})

it('shows the progress of a download whose length is known, and closes the dialog at its end', async () => {
  const log = hearLog()
  const shown: unknown[] = []
  const progressDialog = {
    open: (options: object) => void shown.push(options),
    setPercent: (percent: number) => void shown.push(percent),
    close: () => void shown.push('closed'),
  }
  const download = vi.fn<FilesPlugin['download']>(async ({ target, onProgress }) => {
    // Without a total there is no percentage, so this call must leave no trace in `shown`. The
    // next one gives 10 / 30, shown as 33.
    onProgress(10)
    onProgress(10, 30)
    return target
  })
  standInPhone({ files: filesOf({ download }), progressDialog })
  // The result comes through callbacks, so a promise stands in for `onSuccess`. Should the
  // download fail here, nothing settles it and the test runs into its time limit.
  const saved = await new Promise((onSuccess) =>
    downloadFile({ url: 'https://a.test/x/rules.pdf?sign=secret', loaderTitle: 'Loading', onSuccess }),
  )
  expect(saved).toBe('Download/rules.pdf')
  const dialog = { theme: 'dark', style: 'horizontal', title: 'Loading', message: 'rules.pdf' }
  expect(shown).toEqual([dialog, 33, 'closed'])

  download.mockRejectedValue(new Error('no room'))
  await new Promise((onError) => downloadFile({ url: 'https://a.test/x', loaderTitle: 'Loading', onError }))
  expect(shown.at(-1)).toBe('closed')
  expect(log).toEqual([expect.stringMatching(/^error \[FileReader\]:/)])
})

it('says why a text was not copied, but not which', async () => {
  standInPhone({ clipboard: { copy: () => Promise.reject({ code: 7, message: 'denied' }) } })
  // The copied text may be a secret and the message may reach a log, so "…" takes its place. Only
  // the reason of the plug-in is added.
  await expect(copyToClipboard('RESERVE-CODE')).rejects.toThrow('Failed to copy text "…" to clipboard: denied')
  standInPhone()
  await expect(copyToClipboard('RESERVE-CODE')).rejects.toThrow(/^Failed to copy text "…" to clipboard: /)
})

it('reads the code from the message that the phone has watched for', async () => {
  const log = hearLog()
  standInPhone({
    smsRetriever: {
      // Every event arrives before the start itself has resolved, and the code must still not be
      // lost. The error only logs a warning, and the start event is passed over. The message
      // without its non-digits is "1234568800", of which the first six digits are the code.
      async startWatch(on, onError) {
        onError('late')
        on({ type: 'SMS_RETRIEVER_STARTED' })
        on({ type: 'SMS_RETRIEVER_DONE', message: 'Code 12-34 56. Call 8800' })
      },
    },
  })
  expect(await watchSms()).toBe('123456')
  standInPhone({ smsRetriever: { startWatch: () => Promise.reject(new Error('busy')) } })
  expect(await watchSms()).toBeNull()
  standInPhone()
  expect(await watchSms()).toBeNull()
  expect(log).toEqual(['warn [SmsReceiver]: Failed to retrieve SMS', 'info [SmsReceiver]:', 'info [SmsReceiver]:'])
})

it('does without missing and failing plug-ins', async () => {
  const log = hearLog()
  // These plug-ins return no promise, so their failure is an exception thrown at the caller,
  // unlike the rejection of `isDark`.
  const fail = () => {
    throw new Error('broken')
  }
  for (const plugins of [
    {},
    {
      theme: { isDark: () => Promise.reject(new Error('broken')) },
      statusBar: { setDarkContent: fail },
      navigationBar: { setColour: fail },
      splashScreen: { hide: fail },
      errorReporting: { init: fail },
    },
  ] satisfies PhonePlugins[]) {
    standInPhone(plugins)
    expect(await getAutoTheme()).toBe('DARK')
    // These four calls need no expectation: an exception from any of them would end the test.
    changeStatusBarColor(true)
    changeNavbarColor('#FFFFFF', true)
    hideSplashscreen()
    initNativeErrorReporting({})
  }
  // One line for the missing plug-in and one for the failing one. The filter leaves out what the
  // other calls log.
  expect(log.filter((line) => line === 'error [ThemePlugin]: getTheme')).toHaveLength(2)
  await expect(isAppInstalled('com.bank')).rejects.toThrow('does not tell')
  // The phone of the last round has no captcha either. That error must arrive through the
  // callback, not be thrown at the caller.
  const failure = await new Promise((onFailure) => verifyAndroidRecaptcha('key', () => {}, onFailure))
  expect(failure).toBeInstanceOf(Error)
})

it('tells installed applications from others', async () => {
  const canLaunch = (name: string) => (name === 'com.bank' ? Promise.resolve() : Promise.reject('none'))
  standInPhone({ appLauncher: { canLaunch } })
  expect(await Promise.all(['com.bank', 'com.other'].map(isAppInstalled))).toEqual([true, false])
})

it('does not wait for the end of the identity check, and fails only when it cannot open', async () => {
  const options = {
    token: 't',
    language: 'ru',
    email: '',
    newAccessToken: async () => 't2',
    isProdMode: true,
    url: '',
  }
  standInPhone()
  await expect(initSumSub(options)).rejects.toThrow('no identity verification')
  vi.useFakeTimers()
  // Fails after 4 seconds, within the limit of 5, so the failure wins the race and reaches the
  // caller.
  const failLate = () => sleep(4_000).then(() => Promise.reject(new Error('not installed')))
  standInPhone({ identityVerification: { launch: failLate } })
  // The clock has to move while the rejection is already awaited. Awaiting the call first would
  // never end, since the fake clock stands still.
  await Promise.all([expect(initSumSub(options)).rejects.toThrow('not installed'), vi.advanceTimersByTimeAsync(4_000)])

  // Never settles, like a check whose screens are still open. After 5 seconds the limit wins the
  // race and the call resolves.
  const launch = vi.fn(() => new Promise<void>(() => {}))
  standInPhone({ identityVerification: { launch } })
  const opening = initSumSub(options)
  await vi.advanceTimersByTimeAsync(5_000)
  await opening
  expect(launch).toHaveBeenCalledWith(options)
})

it('tells each return to the foreground until the watch ends', () => {
  const handler = vi.fn()
  const stop = onAppResume(handler)
  document.dispatchEvent(new Event('resume'))
  document.dispatchEvent(new Event('resume'))
  stop()
  // Listeners run before `dispatchEvent` returns, so nothing needs awaiting. This third event
  // comes after the end of the watch and must not count.
  document.dispatchEvent(new Event('resume'))
  expect(handler).toHaveBeenCalledTimes(2)
})
