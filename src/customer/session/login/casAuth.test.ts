/*
 * Checks the single sign-on store against a mocked `fetch`: which addresses it accepts, what it
 * sends and what it offers afterwards. `connect` sets the address and the site switch, and returns
 * a mock that both supplies the answers and records the path and body of the requests. It has to
 * run before the store's methods, because they read the address when they are called and do
 * nothing without one.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { resetEventsBus } from '@/core/bus'
import { logger } from '@/core/logging'
import { useRootStore } from '@/core/app/stores/root'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { afterEach, expect, it, vi } from 'vitest'
import { toSsoAddress, useCasAuthStore } from './casAuth.store'

afterEach(resetEventsBus)

it.each([
  { address: 'https://sso.example', used: 'https://sso.example/' },
  { address: 'https://sso.example/cas//', used: 'https://sso.example/cas/' },
  { address: 'http://127.0.0.1:8080/sso/', used: 'http://127.0.0.1:8080/sso/' },
  { address: 'http://sso.example/', used: undefined },
  { address: '/sso/', used: undefined },
  { address: '', used: undefined },
])('logins go from the setting "$address" to $used', ({ address, used }) => {
  expect(toSsoAddress(address)).toBe(used)
})

function connect(isEnabled = true) {
  stubOperations({ getRootSettings: () => ({ ssoServerUrl: 'https://sso.example' }) })
  vi.spyOn(useSiteConfigStore(), 'isCasAuthEnabled', 'get').mockReturnValue(isEnabled)
  useRootStore().setSsoUrl('https://sso.example')
  // This answer passes the guard for the list and for a deletion. A login needs a username and a
  // ticket, so its test replaces the answer.
  const answer = vi.fn<(path: string, body: string) => unknown>(() => ({ cookiesOk: true, usernames: ['a', 'b'] }))
  vi.stubGlobal('fetch', async (address: string, { body }: { body?: URLSearchParams }) => {
    return Response.json(answer(address.replace('https://sso.example/', ''), body?.toString() ?? ''))
  })
  return answer
}

it('offers the logins that the customer has saved, as far as the server can be understood', async () => {
  vi.spyOn(logger, 'error').mockImplementation(() => {})
  const answer = connect()
  const sso = useCasAuthStore()
  await sso.getSavedLogins()
  expect([sso.usernames, sso.isCookiesOk]).toEqual([['a', 'b'], true])
  // The flag is missing and one name is a number, so the guard refuses the answer and the earlier
  // list stays.
  answer.mockReturnValueOnce({ usernames: ['c', 1] })
  await sso.getSavedLogins()
  expect(sso.usernames).toEqual(['a', 'b'])
  // The mock still answers with both names. The store drops `a` by filtering its own list and
  // ignores the list in the answer.
  await sso.deleteSavedLogins({ username: 'a' })
  expect([sso.usernames, answer.mock.lastCall]).toEqual([['b'], ['rest/auth/saved-passwords/delete', 'username=a']])
})

it('asks for the saved password when none is given', async () => {
  const answer = connect().mockReturnValue({ username: 'a', ticket: 'T' })
  const sso = useCasAuthStore()
  // An empty password counts as none, so the body asks for the saved one.
  await sso.loginCas({ username: 'a', password: '' })
  await sso.loginCas({ username: 'a', password: 'p&q' })
  expect(answer.mock.calls.map(([, body]) => body)).toEqual([
    'username=a&saved-password=true',
    'username=a&password=p%26q',
  ])
  expect(sso.ticket).toBe('T')
})

it('forgets the server when it is switched off while the application runs', async () => {
  connect()
  const sso = useCasAuthStore()
  await sso.getSavedLogins()
  // The fetched list is still held, but without an address the store shows the empty one.
  useRootStore().setSsoUrl('')
  expect(sso).toMatchObject({ usernames: [], isCookiesOk: false })
})

it('sends nothing while single sign-on is off', async () => {
  const answer = connect(false)
  const sso = useCasAuthStore()
  await Promise.all([sso.getSavedLogins(), sso.loginCas({ username: 'a' }), sso.deleteSavedLogins({ username: 'a' })])
  expect(answer).not.toHaveBeenCalled()
})
