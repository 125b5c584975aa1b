/*
 * Checks where `getEnv` finds its answers, how `setEnvFlag` replaces a value, and what
 * `initEnvironment` takes from an address. The second test fills the shared `appEnvironment` and
 * nothing empties it again, so its first expectation holds only while no earlier test has done so.
 * The later tests work on objects of their own.
 */
import { expect, it } from 'vitest'
import { appEnvironment, type AppEnvironment, EnvKey, getEnv, initEnvironment, setEnvFlag } from '.'

it('answers the values of the build and refuses keys without one', () => {
  expect(getEnv('version')).toBe('6.69.3')
  expect(getEnv(EnvKey.PLATFORM)).toBe('cordova')
  expect(getEnv(EnvKey.IN_FRAME)).toBeUndefined()
  expect(() => getEnv(EnvKey.SKIN_FAMILY)).toThrow('Undefined env variable: skin_family')
})

it('reads run-time keys from the one table', () => {
  expect(getEnv(EnvKey.DIRECT_LINK)).toBeUndefined()
  initEnvironment({ environment: appEnvironment })
  expect(getEnv(EnvKey.DIRECT_LINK)).toBe('1')
})

it.each([
  { key: EnvKey.LANGUAGE, value: 'de_DE', left: { ENV_LANGUAGE: 'de_DE', ENV_LANGUAGE_DE_DE: '1' } },
  { key: EnvKey.BROWSER, value: 'edge', left: { ENV_BROWSER: 'edge', ENV_BROWSER_EDGE: '1' } },
  { key: EnvKey.SKIN, value: 'default', left: { ENV_SKIN: 'default' } },
])('$key $value replaces the value before it and all its flags', ({ key, value, left }) => {
  // Starts from an older value with its flag, for example `ENV_LANGUAGE_RU_RU`, which must be gone
  // afterwards. The skin has no closed set and so gets no flag.
  const before: AppEnvironment = {}
  if (key === EnvKey.LANGUAGE) setEnvFlag(key, 'ru_RU', before)
  if (key === EnvKey.BROWSER) setEnvFlag(key, 'safari', before)
  expect(setEnvFlag(key, value, before)).toEqual(left)
})

const page = { ENV_HOSTNAME: 'zarn.example', ENV_ORIGIN: 'https://zarn.example', ENV_DIRECTLINK: '1' }

// In the second row the hostname drops port 81 while the origin keeps it. "nowhere" does not parse
// and "data:" is not a web address, so both fall back to the page itself. Parameters behind "#"
// are not in `searchParams` and change nothing.
it.each([
  { address: '/?pr=0', filled: page },
  {
    address: '/?pr=1&prhost=http%3A%2F%2Fother.example%3A81%2Fx&prip=10.0.0.7',
    filled: {
      ENV_PRERENDER: '1',
      ENV_IP: '10.0.0.7',
      ENV_HOSTNAME: 'other.example',
      ENV_ORIGIN: 'http://other.example:81',
      ENV_DIRECTLINK: '1',
    },
  },
  { address: '/?pr=1&prhost=nowhere', filled: { ...page, ENV_PRERENDER: '1' } },
  { address: '/?pr=1&prhost=data:,x', filled: { ...page, ENV_PRERENDER: '1' } },
  { address: '/#/live?pr=1&prhost=https%3A%2F%2Fevil.example', filled: page },
])('starts from $address', ({ address, filled }) => {
  const environment: AppEnvironment = {}
  initEnvironment({ url: new URL(address, 'https://zarn.example'), userAgent: '', environment })
  expect(environment).toEqual(filled)
})
