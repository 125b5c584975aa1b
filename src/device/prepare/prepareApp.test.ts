import { expect, it, vi } from 'vitest'
import { logger } from '@/core/logging'
import { standInPhone, StandInWindow } from '@/device/testing/standInPhone'
import { prepareApp } from '.'

function prepareForTest() {
  vi.useFakeTimers()
  vi.stubGlobal('open', window.open)
  document.documentElement.removeAttribute('style')
  return vi.spyOn(logger, 'error').mockImplementation(() => {})
}

it('takes every step, also when others fail', async () => {
  // The page of these tests has no database, so the step of the domains fails as on a broken phone.
  const error = prepareForTest()
  const open = vi.fn(() => new StandInWindow())
  const subscribe = vi.fn()
  standInPhone({
    http: { setRequestTimeout: () => expect.unreachable(), get: () => Promise.reject(new Error('offline')) },
    statusBar: { height: 24, setDarkContent() {} },
    browser: { open },
    deepLinks: { subscribe },
  })
  await prepareApp()
  expect(error.mock.calls.map(([text]) => text)).toEqual([
    '[Phone] Failed to prepare: HTTP',
    '[Phone] Failed to prepare: domains',
  ])
  expect(document.documentElement.style.getPropertyValue('--StatusbarHeight')).toBe('24px')
  expect(subscribe).toHaveBeenCalledOnce()
  window.open('https://b.test/', '_system')
  window.open('https://b.test/', 'help')
  expect(open.mock.calls).toEqual([
    ['https://b.test/', '_system'],
    ['https://b.test/', '_blank'],
  ])

  // The phone may tell the height too late for the next start.
  document.documentElement.removeAttribute('style')
  standInPhone({ statusBar: { height: 0, setDarkContent() {} } })
  await prepareApp()
  expect(document.documentElement.style.getPropertyValue('--StatusbarHeight')).toBe('24px')
  vi.runAllTimers()
})

it('hides the splash screen when something is drawn, at the latest after half a minute', async () => {
  prepareForTest()
  const hide = vi.fn()
  standInPhone({ splashScreen: { hide } })
  await prepareApp()
  await vi.advanceTimersByTimeAsync(29_999)
  expect(hide).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(hide).toHaveBeenCalledOnce()

  await prepareApp()
  document.body.innerHTML = '<div><p class="native-app-loaded"></p></div>'
  await vi.advanceTimersByTimeAsync(0)
  expect(hide).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(30_000)
  expect(hide).toHaveBeenCalledTimes(2)
})
