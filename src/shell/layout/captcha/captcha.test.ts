/*
 * Drives the captcha dialog and the script service against a stubbed provider. A test mounts the
 * dialog through open(), which also reports the script as loaded, and reads the answers that the
 * dialog has emitted so far. What the provider was asked to draw is recorded in widgets, and the
 * tests call the recorded callbacks themselves to play the customer's part. The clock is faked, so
 * a delay passes only when a test advances it. The last two tests leave the dialog out and turn to
 * the service's retries and to the reading of framed errors.
 */
import { CaptchaType } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { CaptchaRequesterStrategy, CaptchaServiceError } from '@/customer/session'
import { standInPhone } from '@/device/testing/standInPhone'
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { readFrameError } from './captchaFrame'
import CaptchaModal from './CaptchaModal.vue'
import { loadedCallbackName, ReCaptchaService, type ReCaptchaParameters } from './ReCaptchaService'

const { RECAPTCHA, INVISIBLE_RECAPTCHA, DISTORTED_NUMBERS } = CaptchaType
const apiUrl = 'https://captcha.test/api.js?render=explicit'

/** What the provider was asked to draw, one for each widget; the place in the list is the widget's id. */
let widgets: ReCaptchaParameters[] = []
const execute = vi.fn<(widgetId?: number) => void>()

/** Scripts and frames stand in the page without being loaded; what becomes of them the tests say. */
const { settings } = (window as unknown as { happyDOM: { settings: Record<string, unknown> } }).happyDOM

const findScripts = () => [...document.head.querySelectorAll('script')]
/**
 * The constructor of a service puts this callback on the window, and a later service replaces it.
 * Before there is one, the call does nothing.
 */
const load = () => (window as unknown as Record<string, () => void>)[loadedCallbackName]?.()

beforeEach(() => {
  // happy-dom would otherwise fire an error event for a script that it does not load, and the
  // service would count that as a failed attempt.
  settings['handleDisabledFileLoadingAsSuccess'] = true
  vi.useFakeTimers()
  vi.spyOn(logger, 'sendLog').mockImplementation(noop)
  stubOperations({})
  standInPhone()
  widgets = []
  execute.mockReset()
  vi.stubGlobal('grecaptcha', {
    execute,
    // push returns the new length, so the first widget gets the id 0 and the second the id 1.
    render: (_: Element, parameters: ReCaptchaParameters) => widgets.push(parameters) - 1,
  })
})
afterEach(() => {
  settings['handleDisabledFileLoadingAsSuccess'] = false
  // The service looks for its script by id. With one left over, the next test would only wait and
  // add none.
  findScripts().forEach((script) => script.remove())
})

async function open(captchaType: CaptchaType, captchaApiUrl = apiUrl) {
  vi.spyOn(useSiteConfigStore(), 'captcha', 'get').mockReturnValue({
    captchaApiUrl,
    recaptcha: { theme: 'LIGHT', siteKeys: [{ captchaType, key: `key of ${captchaType}` }] },
  } as ReturnType<typeof useSiteConfigStore>['captcha'])
  const modal = { id: 'captcha', captchaType, captchaRequesterStrategy: CaptchaRequesterStrategy.LOGIN }
  const dialog = mount(CaptchaModal, { props: { modal }, attachTo: document.body })
  load()
  // Lets the promises between the loaded script and the drawn widget settle, so that callers find
  // widgets[0] filled.
  await flushPromises()
  return { dialog, getAnswers: () => dialog.emitted('button-click')?.map(([answer]) => answer) }
}

/** The provider's question, shown over the page. */
async function showChallenge() {
  // A frame by name only: nothing is to be loaded.
  const frame = document.createElementNS('http://www.w3.org/2000/svg', 'iframe')
  frame.setAttribute('src', 'about:blank#bframe')
  const box = document.createElement('div')
  box.append(frame)
  document.body.append(box)
  const setVisibility = async (visibility: string) => {
    frame.setAttribute('style', `visibility: ${visibility}`)
    // watchChallenge searches below the changed element, so a change of the frame alone would go
    // unnoticed. The change of the box is the one that it reports.
    box.setAttribute('style', `visibility: ${visibility}`)
    await flushPromises()
  }
  await setVisibility('visible')
  return { hide: () => setVisibility('hidden') }
}

it('draws the second captcha of a run with the same script, and starts that one', async () => {
  const first = await open(INVISIBLE_RECAPTCHA)
  expect(findScripts().map(({ src }) => src)).toEqual([`${apiUrl}&onload=${loadedCallbackName}&hl=ru`])
  first.dialog.unmount()
  await open(INVISIBLE_RECAPTCHA)
  // The first script outlives its dialog, so the second run finds it by id and only waits for a
  // promise that is already resolved.
  expect(findScripts()).toHaveLength(1)
  expect(widgets).toMatchObject([{}, { sitekey: 'key of INVISIBLE_RECAPTCHA', size: 'invisible', theme: 'light' }])
  expect(execute.mock.calls).toEqual([[0], [1]])
})

describe('the dialog', () => {
  const solved = { action: 'modalClose', value: { captchaResponse: 'token' } }

  it.each([
    { challenge: 'without', wait: 500 },
    { challenge: 'behind', wait: 1_000 },
  ])('leaves with the token $wait ms later $challenge a visible challenge', async ({ challenge, wait }) => {
    const { getAnswers } = await open(RECAPTCHA)
    if (challenge === 'behind') await showChallenge()
    widgets[0]?.callback('token')
    // At 499 or 999 ms there must be no answer yet. After the long step that follows there must be
    // exactly one.
    vi.advanceTimersByTime(wait - 1)
    expect(getAnswers()).toBeUndefined()
    vi.advanceTimersByTime(5_000)
    expect(getAnswers()).toEqual([solved])
  })

  it.each([
    { token: 'token', answer: solved, isGivenUp: false },
    { token: undefined, answer: { action: 'modalClose', value: undefined }, isGivenUp: true },
  ])('tells a solved challenge from one that was given up: $answer', async ({ token, answer, isGivenUp }) => {
    const giveUp = vi.fn<() => void>()
    useEventsBus().initialize()
    useEventsBus().on(AppBusEvent.CAPTCHA_CHALLENGE_IS_CLOSED, giveUp)
    const { getAnswers } = await open(INVISIBLE_RECAPTCHA)
    const challenge = await showChallenge()
    expect(sessionStorage.getItem('captchaChallengeWasShown')).toBe('true')
    await challenge.hide()
    // The token comes after the challenge has closed, so the closing alone must not yet count as
    // giving up.
    if (token) widgets[0]?.callback(token)
    await vi.advanceTimersByTimeAsync(5_000)
    expect(getAnswers()).toEqual([answer])
    expect(giveUp).toHaveBeenCalledTimes(isGivenUp ? 1 : 0)
  })

  // The first two cases get no script address: plain http from a foreign origin is refused, and so
  // is an empty text. In the third the address would do, but the type is not one that the dialog
  // can draw.
  it.each([
    {
      fault: 'a script from an unsafe address',
      type: RECAPTCHA,
      address: 'http://captcha.test/api.js',
      message: 'BTR_',
    },
    { fault: 'no address', type: RECAPTCHA, address: '', message: 'BTR_DUV2_CAPTCHA_SERVICE_ERROR' },
    { fault: 'an unknown type', type: DISTORTED_NUMBERS, address: apiUrl, message: 'captchaType:DISTORTED_NUMBERS' },
  ])('answers with an error for $fault', async ({ type, address, message }) => {
    const { getAnswers } = await open(type, address)
    vi.advanceTimersByTime(500)
    const captchaResponse = expect.objectContaining({ message: expect.stringContaining(message) })
    expect(getAnswers()).toEqual([{ action: 'modalClose', value: { captchaResponse } }])
    expect(findScripts()).toEqual([])
  })
})

it('tries three times to load the script, and anew for the next captcha', async () => {
  // A new service has a loading promise that no earlier test has resolved, and its own script id.
  const service = new ReCaptchaService({ scriptId: 'test' })
  const fail = async () => {
    findScripts()[0]?.dispatchEvent(new Event('error'))
    await flushPromises()
    return findScripts().length
  }
  // allSettled handles the rejection at once, while the attempts are still being failed one by
  // one.
  const first = Promise.allSettled([service.tryLoadRecaptchaScript(apiUrl)])
  // The first two failures each remove a script and add the next one, which leaves 1. The third
  // removes the last and adds none, which leaves 0.
  expect([await fail(), await fail(), await fail()]).toEqual([1, 1, 0])
  expect(await first).toMatchObject([{ reason: new CaptchaServiceError() }])

  // A failed script is gone from the page and the loading promise was never rejected, so the same
  // service can start again.
  const second = service.tryLoadRecaptchaScript(apiUrl)
  load()
  await second
})

// The first error is replaced by a new one of the same name, and unreadable text gives that error
// too. From the third only message and code pass, so its silent flag stays false.
it.each([
  { errorJSON: '{"name":"CaptchaServiceError","message":"Own"}', error: { name: 'CaptchaServiceError' } },
  { errorJSON: 'no JSON', error: { name: 'CaptchaServiceError', message: 'BTR_DUV2_CAPTCHA_SERVICE_ERROR' } },
  {
    errorJSON: '{"name":"Other","message":"Late","code":"LATE","silent":true}',
    error: { name: 'AppUnexpectedError', message: 'Late', code: { code: 'LATE' }, silent: false },
  },
])('takes the text and the code of a framed error, and no more: $errorJSON', ({ errorJSON, error }) => {
  vi.spyOn(console, 'warn').mockImplementation(noop)
  expect(readFrameError({ errorJSON })).toMatchObject(error)
})
