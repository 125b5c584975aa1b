/*
 * Runs the diagnostics store against a mocked router, a mocked root-settings operation and a
 * stubbed `fetch`, then checks its status flags, the code it writes and the dialog's buttons. A
 * test starts a run, moves the faked timeouts on by eight seconds and only then awaits the run,
 * since nothing else would move them. Both mocks are set up anew before each test, so a failure
 * arranged in one case does not reach the next.
 */
import { performance } from 'node:perf_hooks'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { RouteName } from '@/core/routing'
import { useLiveChatStore } from '@/support/live-chat/store/liveChat.store'
import { LiveChatMode } from '@/support/live-chat/store/LiveChatMode'
import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import type { Router } from 'vue-router'
import { useDiagnosticsStore } from './diagnostics.store'
import DiagnosticsDialog from './DiagnosticsDialog.vue'

const push = vi.fn<(to: { name: string }) => Promise<undefined>>()
const router = { push } as unknown as Pick<Router, 'push'>
const getRootSettings = vi.fn<() => unknown>()

beforeEach(() => {
  push.mockReset().mockResolvedValue(undefined)
  getRootSettings.mockReset().mockReturnValue({ isCustomerLoggedIn: false })
  stubOperations({ getRootSettings })
  // Only the timeouts are faked. The clock behind the measures stays real, so durations are real
  // ones and the tests ask no more than that they are not negative.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // The test page's own measures nothing.
  vi.stubGlobal('performance', performance)
  // A new response for each call, because a body can be read only once.
  vi.stubGlobal('fetch', async () => new Response('5'))
})

/**
 * Skips the first 14 characters, which the test below expects to be lower-case hex digits; what
 * follows is JSON in base64.
 */
const read = (code: string) => JSON.parse(atob(code.slice(14))) as { measures: Record<string, { duration: number }> }

it('measures two pages’ way and two calls once, however often it is started, and writes it all into a code', async () => {
  const diagnostics = useDiagnosticsStore()
  // The mark must come before the measuring. Without it the launch would be null, as in the last
  // test, and reading `duration` from it below would throw.
  performance.mark('APP_LAUNCH-start')
  diagnostics.measureAppLaunch()

  // The second start comes while the first run is still going. The exact lists of pages and
  // measures below would show anything done twice.
  const runs = [diagnostics.startDiagnostics(router), diagnostics.startDiagnostics(router)]
  expect(diagnostics.isDiagnosticsInProgress).toBe(true)
  await vi.advanceTimersByTimeAsync(8_000)
  await Promise.all(runs)

  expect(diagnostics.isDiagnosticsSuccess).toBe(true)
  expect(push.mock.calls).toEqual([[{ name: RouteName.HOME }], [{ name: RouteName.SPORTLINE_LIVE_EVENTS }]])
  const code = diagnostics.diagnosticsData
  expect(code).toMatch(/^[\da-f]{14}/)
  const { measures, ...about } = read(code)
  // Keys keep the order in which they were added, so this also fixes the sequence: launch, page,
  // then the two calls.
  expect(Object.keys(measures)).toEqual(['APP_LAUNCH', 'LIVE_OPEN', 'API_CALL', 'API_PROXY_CALL'])
  expect(Object.values(measures).every(({ duration }) => duration >= 0)).toBe(true)
  expect(about).toMatchObject({ appBuildId: 'build', appStore: 'store', api1: 'https://zarn.example/api-1' })
})

it('offers to send the code while a chat goes on', async () => {
  const diagnostics = useDiagnosticsStore()
  const chat = useLiveChatStore()
  const message = vi.spyOn(chat, 'message').mockResolvedValue(true)
  const run = diagnostics.startDiagnostics(router)
  await vi.advanceTimersByTimeAsync(8_000)
  await run

  // Mounts a new dialog at each call, so the buttons show the state of that moment; `$t` gives
  // back the key as the label.
  const draw = () => mount(DiagnosticsDialog, { global: { mocks: { $t: (key: string) => key } } }).findAll('button')
  expect(draw().map((button) => button.text())).toEqual(['DUV2_COPY', 'DUV2_CLOSE'])
  chat.setMode(LiveChatMode.started)
  // Read before the tap, because the tap ends the result: the status is undefined afterwards.
  const code = diagnostics.diagnosticsData
  await draw()[1]?.trigger('click')
  expect(message).toHaveBeenCalledExactlyOnceWith(code)
  expect(diagnostics.diagnosticsStatus).toBeUndefined()
})

// The failures are functions so that they are arranged inside the test; set while the table is
// built, they would be undone by the reset before each test.
it.each([
  { failure: 'a page that does not open', arrange: () => push.mockRejectedValue(new Error('No way')) },
  {
    failure: 'a call without an answer',
    arrange: () =>
      getRootSettings.mockImplementation(() => {
        throw new Error('No way')
      }),
  },
])('ends at $failure and can start again', async ({ arrange }) => {
  const diagnostics = useDiagnosticsStore()
  arrange()
  const run = diagnostics.startDiagnostics(router)
  await vi.advanceTimersByTimeAsync(8_000)
  await run
  expect(diagnostics).toMatchObject({ isDiagnosticsFailed: true, diagnosticsError: 'No way' })

  // Not awaited: what counts is that the new run has cleared the old error at once, although the
  // arranged failure still holds.
  void diagnostics.startDiagnostics(router)
  expect(diagnostics).toMatchObject({ isDiagnosticsInProgress: true, diagnosticsError: '' })
})

// Measuring from a mark that does not exist throws; `measure` turns that into a warning and null.
// It also clears its marks, so none is left over from the first test.
it('has no launch time when the page has marked no start', () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const diagnostics = useDiagnosticsStore()
  diagnostics.measureAppLaunch()
  expect(diagnostics.measures).toEqual({ APP_LAUNCH: null })
  expect(warn).toHaveBeenCalledExactlyOnceWith('Failed to execute performance measure', expect.anything())
})
