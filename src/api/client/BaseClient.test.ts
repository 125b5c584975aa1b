/*
 * Checks how the API clients put together addresses and headers, and that they follow the
 * application to another domain. Each test starts from a newly stubbed configuration, whose
 * `appOrigin` some tests then change. Requests end in mocked `fetch` functions, whose recorded
 * calls show what would have gone out.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { getAppHeaders, getAppOriginContext, getApiClient, getBaseRestClient, isTheme, setApiCustomHeaders } from '.'
import { BaseClient, type Fetch } from './BaseClient'
import { RestClient } from './rest/RestClient'
import { json, stubStartupConfig } from './testing/fakeServer'

let config: ReturnType<typeof stubStartupConfig>
beforeEach(() => {
  config = stubStartupConfig()
})

// A base URL that begins with "http" leaves the origin empty, even when one is given. A given
// empty origin stays empty, since only a missing one falls back to the configuration.
it.each([
  { options: { baseUrl: '/api-1' }, origin: 'https://zarn.example' },
  { options: { baseUrl: 'https://other.example/x', origin: 'https://ignored.example' }, origin: '' },
  { options: { origin: '' }, origin: '' },
])('built with $options has the origin "$origin"', ({ options, origin }) => {
  expect(new BaseClient(options).getOrigin()).toBe(origin)
})

it('keeps an address that was given, without trailing slashes', () => {
  const client = new BaseClient({ baseUrl: '/api-1' })
  client.setBaseUrl('/api-2///')
  expect(client.getBaseUrl()).toBe('/api-2')
})

it('remembers its headers for each record that it was given', () => {
  const client = new BaseClient({ headers: { 'X-APP-OS': 'android', 'X-EMPTY': '' } })
  expect(client.getHeaders()).toEqual({ 'x-app-os': 'android' })
  client.setCustomHeaders({ 'X-APP-THEME': 'dark' })
  // Without an argument the client's own record is the key, so the first merge comes back without
  // the new header. The `{}` below is a new key and is merged afresh.
  expect(client.getHeaders()).toEqual({ 'x-app-os': 'android' })
  expect(client.getHeaders({})).toEqual({ 'x-app-os': 'android', 'x-app-theme': 'dark' })
})

it("lets callers replace the build's headers, but not those of the installed package", () => {
  expect(getAppHeaders({ 'X-APP-OS': 'ios', 'X-APP-STORE': 'other' })).toMatchObject({
    'X-APP-PLATFORM': 'cordova',
    'X-APP-OS': 'ios',
    'X-APP-STORE': 'store',
  })
  expect(getAppHeaders()).not.toHaveProperty('X-APP-DEBUG')
  localStorage.setItem('DEBUG', '1')
  expect(getAppHeaders()).toMatchObject({ 'X-APP-DEBUG': '1' })
})

it('fails for an origin that is no address', () => {
  config.appOrigin = 'zarn'
  expect(() => getAppOriginContext()).toThrow(/invalid url/i)
})

it.each([
  ['midnight', true],
  ['Light', true],
  ['AUTOMATIC', false],
  ['', false],
  [3, false],
])('%s is a theme: %s', (value, isName) => {
  expect(isTheme(value)).toBe(isName)
})

it('moves the shared clients to another domain, with their custom headers', async () => {
  const fetch = vi.fn<typeof window.fetch>().mockImplementation(async () => json(1))
  vi.stubGlobal('fetch', fetch)
  expect(getApiClient()).toBe(getApiClient())
  setApiCustomHeaders({ 'x-app-ad': 'a1' })
  // Both clients exist by now. Their base URL is a function that reads the configuration at each
  // call, so they move without being rebuilt and keep their custom headers.
  config.appOrigin = 'https://backup.example'
  expect(getApiClient().getBaseUrl()).toBe('https://backup.example/api-1')
  await getBaseRestClient().request({ endpoint: '/time' })
  expect(fetch).toHaveBeenCalledWith('https://backup.example/api-2/time', expect.objectContaining({}))
  expect(fetch.mock.calls[0]?.[1]?.headers).toMatchObject({ 'x-app-ad': 'a1' })
})

it("sends to the application's server when a client with a whole address is given a path", async () => {
  const fetch = vi.fn<Fetch>().mockImplementation(async () => json(1))
  const client = new RestClient({ baseUrl: 'https://old.example/api-2', fetch })
  // The origin stays empty, as fixed when the client was built. The joined "/api-9/time" is
  // therefore a server path, which gets the application's origin in front.
  client.setBaseUrl('/api-9')
  await client.request({ endpoint: '/time' })
  expect(fetch.mock.calls[0]?.[0]).toBe('https://zarn.example/api-9/time')
})
