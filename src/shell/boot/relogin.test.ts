import { stubOperations } from '@/api/client/testing/stubOperations'
import { logger } from '@/core/logging'
import { useUserStore } from '@/customer/session'
import { isDomainUpdated, setDomainUpdated } from '@/device/services/domains'
import { removeAuthData, setAuthData } from '@/device/keystore'
import { memoryKeyStore, standInPhone } from '@/device/testing/standInPhone'
import { expect, it, onTestFinished, vi } from 'vitest'
import { reloginAfterDomainChange } from './reloginAfterDomainChange'

it.each([
  { when: 'the domain is the same', isUpdated: false, logins: 0 },
  { when: 'another domain is active', logins: 1 },
  { when: 'another domain has not proved to be ours', isTrusted: false, logins: 0 },
  { when: 'no password is saved', password: '', logins: 0 },
  { when: 'the server refuses the login', isRefused: true, logins: 1 },
])('logs in anew, $logins times, when $when', async ({ logins, ...given }) => {
  const { isUpdated = true, isTrusted = true, password = 'secret', isRefused = false } = given
  stubOperations({ getRootSettings: () => new Promise(() => {}) })
  standInPhone({ keyStore: memoryKeyStore() })
  onTestFinished(removeAuthData)
  setAuthData({ login: 'me@mail.test', password })
  setDomainUpdated(isUpdated)
  vi.spyOn(logger, 'info').mockReturnValue(undefined)
  const log = vi.spyOn(logger, 'error').mockReturnValue(undefined)
  const logIn = vi.spyOn(useUserStore(), 'auth')
  if (isRefused) logIn.mockRejectedValue(new Error('Refused'))
  else logIn.mockResolvedValue()

  await reloginAfterDomainChange(() => isTrusted)
  const login = { username: 'me@mail.test', password, loginType: 'EMAIL' }
  expect(logIn.mock.calls).toEqual(Array.from({ length: logins }, () => [expect.objectContaining(login)]))
  expect(log).toHaveBeenCalledTimes(isRefused ? 1 : 0)
  // A start that fails here must not fail for ever; one without a connection has not tried yet.
  expect(isDomainUpdated()).toBe(!isTrusted)
})
