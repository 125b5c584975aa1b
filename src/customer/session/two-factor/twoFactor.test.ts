/*
 * Checks the second factor: what the store module drops when a session ends, which typed codes may
 * be sent, and how the login page counts its time and the wrong codes. The first case talks to the
 * test backend. The login page cases put a spy in the place of authG2sv, so that each of them
 * decides when the answer comes and what it is.
 */
import { ApiConnectionError, GqlApiServiceError } from '@/api/client'
import { Deferred } from '@/core/async'
import { RouteName } from '@/core/routing'
import { useAuthStore } from '@/core/app/stores/session'
import { useBackendInTests } from '@/core/app/testing/backendForTests'
import { onPage } from '@/core/app/testing/onPage'
import { useDialogsStore } from '@/core/app/ui-state/dialogs'
import { useAnalytics } from '@/device/services/analytics'
import { drawBareForm } from '@/forms/engine/testing/drawForm'
import { flushPromises } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { useUserStore } from '../user/user.store'
import { readCode, TwoFactorAuthenticationSecret } from './codeSchema'
import { useTwoFactorAuthenticationModule } from './twoFactorAuthentication.module'
import { useReserveKeysDialog } from './useReserveKeysDialog'
import { useTwoFactorLogin } from './useTwoFactorLogin'

const current = useBackendInTests()

beforeEach(async () => {
  vi.spyOn(useAnalytics(), 'push').mockReturnValue()
  vi.spyOn(useAnalytics(), 'loginSuccess').mockReturnValue()
  useDialogsStore()
  useUserStore()
  await current.server.settle()
})

it("keeps nothing of a customer's keys beyond the session, on the screen or from a late answer", async () => {
  const user = useUserStore()
  // A rejection here does not end the test: the login is finished by the code in the next call.
  await user.auth({ username: '1000003', password: 'Pass-1234' }).catch(() => {})
  await user.authG2sv({ tfaCode: '11112222', tfaFailCount: 0, tfaLoginDuration: 60 })
  const { state, actions } = useTwoFactorAuthenticationModule()
  await actions.getAuthenticatorUri()
  await actions.regenerateTFA('33334444')
  useReserveKeysDialog().showReserveKeys({}, () => {})
  const dialogs = useDialogsStore()
  expect(dialogs.currentDialog?.dialog['codes']).toContainEqual(expect.stringMatching(/^\d{4} \d{4}$/))

  // Both requests are under way when the session ends, so their answers come to a customer who has
  // gone: neither a key nor a refusal may be stored. Either may reject, hence allSettled below.
  const late = [actions.getAuthenticatorUri(), actions.disableTFA('00000000')]
  useAuthStore().setLoggedIn(false)
  await Promise.allSettled(late)
  expect(state).toMatchObject({ secret: '', g2svLink: '', reservedKeys: [], g2svError: null })
  expect(dialogs.currentDialog).toBeUndefined()
})

it.each([
  { typed: '123456 ', sent: '123456' },
  { typed: '1111 2222', sent: '11112222' },
  { typed: '1111 222', sent: undefined },
])('sends the code "$typed" as $sent', ({ typed, sent }) => {
  const form = drawBareForm(TwoFactorAuthenticationSecret, { fields: { code: {} } })
  form.type('code', typed)
  expect(readCode(form.submit())).toBe(sent)
})

describe('the login page', () => {
  function openPage() {
    // Only intervals are faked. The page's countdown moves by hand, while flushPromises still runs
    // on real timers.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
    const replace = vi.fn<(to: unknown) => Promise<void>>()
    const send = vi.spyOn(useUserStore(), 'authG2sv')
    const router = { replace, onError: () => () => {} }
    const { page, used } = onPage(() => useTwoFactorLogin(() => {}), router)
    return { ...used, leave: () => page.unmount(), replace, send }
  }

  it('gives up two seconds after its minute, but not while a code is on its way, and still says why that failed', async () => {
    const { durationPercentage, processLogin, leave, replace, send } = openPage()
    vi.advanceTimersByTime(30_000)
    expect(durationPercentage.value).toBe(50)
    // Now 61 seconds have gone and the counter stands at 60 - 61 = -1: past the minute, but within
    // the two seconds of grace, so a code can still be sent.
    vi.advanceTimersByTime(31_000)
    const answer = new Deferred()
    send.mockReturnValue(answer.promise)
    void processLogin('123456')
    // The second call finds the first one pending and returns at once, which is why a single call
    // is expected below.
    void processLogin('123456')
    // The counter falls to -6, beyond the limit of -2, and only the pending code keeps the page
    // from leaving.
    vi.advanceTimersByTime(5000)
    expect(send.mock.calls).toEqual([[{ tfaCode: '123456', tfaFailCount: 0, tfaLoginDuration: -1 }]])
    expect(replace).not.toHaveBeenCalled()

    answer.reject(new ApiConnectionError())
    await flushPromises()
    // The failure has unlocked the page, so the next tick of the countdown sees the time run out
    // and goes to the login.
    vi.advanceTimersByTime(1000)
    expect(replace).toHaveBeenCalledWith({ name: RouteName.LOGIN })
    leave()
    expect(useDialogsStore().currentDialog).toBeDefined()
  })

  it('ends after the fifth wrong code; a lost connection is none', async () => {
    const { processLogin, replace, send } = openPage()
    const wrong = new GqlApiServiceError({ extensions: { errorCode: 'INVALID_G2SV_CODE', message: 'No' } })
    for (const failure of [wrong, new ApiConnectionError(), wrong, wrong, wrong, wrong]) {
      expect(replace).not.toHaveBeenCalled()
      send.mockRejectedValue(failure)
      const attempt = processLogin('123456')
      await flushPromises()
      // processLogin waits until its error dialog is closed, so without this line the attempt
      // would not end.
      useDialogsStore().closeAllDialogs()
      await attempt
    }
    // The count is sent as it was before each attempt: the lost connection in second place leaves
    // it at 1, and the sixth attempt brings the fifth wrong code.
    expect(send.mock.calls.map(([{ tfaFailCount }]) => tfaFailCount)).toEqual([0, 1, 1, 2, 3, 4])
    expect(replace).toHaveBeenCalledWith({ name: RouteName.LOGIN })
  })

  it.each(['INVALID_G2SV_CODE', 'PIN_CODE_VERIFICATION_NEEDED'])('takes nobody who has left back: %s', async (code) => {
    const { processLogin, leave, replace, send } = openPage()
    const answer = new Deferred()
    send.mockReturnValue(answer.promise)
    const attempt = processLogin('123456')
    // The page goes before the answer, so processLogin must stop before it asks for the PIN or
    // shows the failure.
    leave()
    answer.reject(new GqlApiServiceError({ extensions: { errorCode: code, message: 'No' } }))
    await attempt
    expect(replace).not.toHaveBeenCalled()
    expect(useDialogsStore().currentDialog).toBeUndefined()
  })
})
