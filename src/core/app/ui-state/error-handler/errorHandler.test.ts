/*
 * Feeds errors of many kinds to the global handler and checks the three places where a reaction
 * can show: the current dialog, the levels that were logged and the pages that were opened. One
 * handler and one mocked router serve all the tests, so the mocks, the bus and the log are set up
 * afresh before each. The table covers the choice of a reaction; the tests after it cover what
 * happens over time, such as closing dialogs, late translations and the end of a session.
 */
import {
  ApiConnectionError,
  ApiRequestAbortedError,
  ApiServiceUnavailableError,
  GqlApiAccessDeniedError,
  GqlApiServiceError,
} from '@/api/client'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { noop } from '@/core/async'
import { AppBusEvent, resetEventsBus, useEventsBus } from '@/core/bus'
import { provideAnalytics } from '@/core/app/composables/analytics'
import { AppError, ChunkLoadError, ErrorCode, getBootstrapTranslations, LogLevel } from '@/core/errors'
import { logger } from '@/core/logging'
import { useAuthStore } from '@/core/app/stores/session'
import { DialogAction, useDialogsStore } from '@/core/app/ui-state/dialogs'
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useGlobalErrorHandler } from '.'

const push = vi.fn<(to: { name: string }) => Promise<void>>()
const clickMap = vi.fn<(record: object) => void>()
const { handleError } = useGlobalErrorHandler({ push })
let logged: string[]

beforeEach(() => {
  vi.useFakeTimers()
  // A reset also drops the mocked result, so the promise that the router owes its caller has to be
  // given again.
  push.mockReset().mockResolvedValue()
  clickMap.mockReset()
  provideAnalytics({ push: noop, clickMap })
  resetEventsBus()
  // Answers each key with itself in angle brackets, which tells a translation that came from the
  // server from a bare key or a built-in text.
  stubOperations({
    getTranslations: ({ keys }: { keys: string[] }) => ({
      translations: keys.map((key) => ({ key, value: `<${key}>` })),
    }),
  })
  logged = []
  // Keeps only the level of each line, in order, so a test can compare the whole log with a short
  // list.
  for (const level of ['debug', 'info', 'warn', 'error'] as const) {
    vi.spyOn(logger, level).mockImplementation(() => void logged.push(level))
  }
})
afterEach(() => provideAnalytics({ push: noop, clickMap: noop }))

const shown = () => useDialogsStore().currentDialog?.dialog
/**
 * A refusal by the server with a code of choice; `mutation` makes the refused request a write.
 */
const refusal = (errorCode: string, mutation = false) =>
  new GqlApiServiceError({
    extensions: { errorCode, message: 'No.' },
    subRequest: { id: '1', operationName: 'doThing', mutation },
  })
/**
 * An error that is not an AppError, whose code, silence and kind of request describeFailure can
 * only read from loose fields.
 */
const plain = (fields: object, message = 'No.') => Object.assign(new Error(message), fields)
const ours = (code: string, logLevel: LogLevel) => new AppError({ message: 'No.', code: new ErrorCode(code), logLevel })
const connectionText = getBootstrapTranslations()['CONNECTION_ERROR']
const silent = true
const isMutation = true

// A column that is left out is checked too: no dialog, no log line or no page. A lost connection
// that is neither silent nor a write yields nothing at all. As a write it skips that early exit
// and gets a dialog and a warning, and when silent it is logged at the debug level. Codes that are
// not strings are covered as well: 7 becomes "7", and 0 becomes "UNEXPECTED". A refusal to a guest
// shows no dialog, because there is no session to end, and is logged only when its level is below
// error.
it.each<{ failure: string; error: unknown; dialog?: string | undefined; log?: string; page?: string }>([
  { failure: 'a lost connection', error: new ApiConnectionError() },
  { failure: 'an aborted request', error: new ApiRequestAbortedError() },
  { failure: 'a page whose code is missing', error: new ChunkLoadError({ chunkPath: '' }) },
  { failure: 'a silent lost connection', error: new ApiConnectionError({ silent }), log: 'debug' },
  { failure: 'a silent abort', error: new ApiRequestAbortedError({ silent }), log: 'error' },
  {
    failure: 'a write that lost its connection',
    error: Object.assign(new ApiConnectionError(), { isMutation }),
    dialog: connectionText,
    log: 'warn',
  },
  {
    failure: 'a silent write that lost its connection',
    error: Object.assign(new ApiConnectionError({ silent }), { isMutation }),
    log: 'debug',
  },
  { failure: 'a server at rest', error: new ApiServiceUnavailableError(), page: 'service-unavailable' },
  { failure: 'a silent 503', error: new ApiServiceUnavailableError({ silent }), log: 'error' },
  {
    failure: 'a write that met a 503',
    error: Object.assign(new ApiServiceUnavailableError({ message: 'Resting' }), { isMutation }),
    dialog: 'Resting',
    log: 'error',
  },
  { failure: 'a refused read', error: refusal('LIMIT'), dialog: 'No.', log: 'error' },
  { failure: 'a refused write', error: refusal('LIMIT', true), dialog: 'No.', log: 'error' },
  { failure: 'a technical refusal', error: refusal('INVALID_TS'), log: 'error' },
  { failure: 'a mild error', error: ours('ANY', LogLevel.INFO), dialog: 'No.', log: 'info' },
  { failure: 'an error of a plug-in', error: plain({ code: 7 }), dialog: 'No.', log: 'error' },
  { failure: 'an error without a code', error: plain({ code: 0 }), dialog: 'No.', log: 'error' },
  {
    failure: 'an error of the engine',
    error: new TypeError('Cannot destructure property "id" of undefined'),
    dialog: getBootstrapTranslations()['DUV2_TECHNICAL_ERROR'],
    log: 'error',
  },
  { failure: 'an error without a text', error: plain({ code: 'ANY' }, ''), log: 'error' },
  { failure: 'a silent error of a plug-in', error: plain({ code: 'ANY', silent }), log: 'error' },
  { failure: 'no error at all', error: { code: 'ANY', message: 'No.' } },
  { failure: 'a refusal to a guest', error: refusal('ACCESS_DENIED') },
  { failure: 'a mild refusal to a guest', error: ours('ACCESS_DENIED', LogLevel.WARN), log: 'warn' },
])('$failure: dialog $dialog, log $log, page $page', ({ error, dialog, log, page }) => {
  // Needs no waiting: the handler decides, shows and logs in the same call, and for a guest
  // endSession returns before its first await.
  handleError(error)
  expect(shown()?.confirmMessage).toBe(dialog)
  expect(logged).toEqual(log ? [log] : [])
  expect(push.mock.calls).toEqual(page ? [[{ name: page }]] : [])
})

// The id is built from code and message, so the two LIMIT failures share "GlobalErrorLIMIT-No."
// while the third has an id of its own.
it('closes the dialogs of equal failures together, and only those', () => {
  handleError(refusal('LIMIT'))
  handleError(refusal('LIMIT'))
  handleError(refusal('OTHER'))
  const { callAction } = useDialogsStore()
  // One answer removes both LIMIT dialogs; otherwise the second of them would be on the screen
  // next.
  callAction(shown()!.id, DialogAction.MODAL_CLOSE)
  expect(shown()?.id).toContain('OTHER')
  callAction(shown()!.id, DialogAction.MODAL_CLOSE)
  expect(shown()).toBeUndefined()
  expect(push).not.toHaveBeenCalled()
})

it('shows the text of a key also when it arrives after the failure', async () => {
  handleError(new AppError({ message: 'BTR_BET_REFUSED' }))
  // The asynchronous form lets promises settle between timers, so the stubbed translation can
  // arrive and the watcher in showError can replace the text of the open dialog.
  await vi.advanceTimersByTimeAsync(100)
  expect(shown()?.confirmMessage).toBe('<BET_REFUSED>')
})

describe('a session that the server has ended', () => {
  // Silent on purpose: describeFailure ignores that flag for a denied access, so the customer is
  // told all the same.
  const denied = () => new GqlApiAccessDeniedError({ extensions: { errorCode: 'ACCESS_DENIED' }, silent })

  it('ends on the client, says so once and leads to the login', async () => {
    const hearLogout = vi.fn<() => void>()
    const bus = useEventsBus()
    bus.initialize()
    bus.on(AppBusEvent.USER_LOGOUT, hearLogout)
    useAuthStore().setLoggedIn(true)

    handleError(denied())
    // The first call has already logged the customer out, so this one returns early, with no
    // second logout event and no second dialog.
    handleError(denied())
    expect(useAuthStore().isLoggedIn).toBe(false)
    expect(hearLogout).toHaveBeenCalledTimes(1)
    // The clock replaces the icon of the ALERT_ERROR preset. The button has the closing action
    // although endSession gives it only a label.
    expect(shown()).toMatchObject({ id: 'AccessDeniedModal', iconName: 'clock', buttons: [{ action: 'modalClose' }] })
    expect(push).not.toHaveBeenCalled()

    useDialogsStore().callAction('AccessDeniedModal', DialogAction.MODAL_CLOSE)
    // The way to the login continues after an awaited answer, so it has not been taken yet when
    // callAction returns.
    await flushPromises()
    expect(shown()).toBeUndefined()
    expect(push.mock.calls).toEqual([[{ name: 'login' }]])
    expect(clickMap.mock.calls).toEqual([[{ enter: 'sessionExpiredEnter' }]])
    // A denied access at the error level is left out of the log, since an ended session is no
    // fault.
    expect(logged).toEqual([])
  })

  it('stays as it is while it is a temporary one', () => {
    useAuthStore().setLoggedIn(true)
    // For a temporary session endSession returns before it forgets anything, so the login state
    // survives and no dialog opens.
    useAuthStore().setIsTemporarySession(true)
    handleError(denied())
    expect(useAuthStore().isLoggedIn).toBe(true)
    expect(shown()).toBeUndefined()
  })
})
