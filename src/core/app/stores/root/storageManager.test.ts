/*
 * Follows values through the three places that hold them: memory, local storage and the server's
 * cookies, for which the stubbed `setCoookie` stands. The tests rest on the order in `set`: memory
 * and device first, then the wait for the session, then the server. Reads prefer memory, even over
 * a later change in local storage.
 */
import { stubOperations } from '@/api/client/testing/stubOperations'
import { resetEventsBus } from '@/core/bus'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useInitAppConfigStore, useStorageManagerStore } from '.'

const setCoookie = vi.fn<(input: unknown) => Promise<unknown>>()

let server: ReturnType<typeof stubOperations>

beforeEach(() => {
  setCoookie.mockReset().mockResolvedValue({ cookies: [] })
  server = stubOperations({ setCoookie })
})
afterEach(resetEventsBus)

it('starts with the stored theme, and with the dark one before anything is known', () => {
  localStorage.setItem('theme', 'light')
  // The flag is compared exactly with 'true', so 'TRUE' counts as off, whereas the theme is given
  // in capitals however it was stored.
  localStorage.setItem('isAutoTheme', 'TRUE')
  expect(useInitAppConfigStore().themeConfig).toEqual({ default: 'DARK', current: 'LIGHT', isAuto: false })
})

it('writes a new value once, to the device and to the server', async () => {
  const storage = useStorageManagerStore()
  await storage.setIsAutoTheme(true)
  // Memory already holds 'true', so this call returns before it writes or sends anything.
  await storage.setIsAutoTheme(true)
  expect(await storage.getIsAutoTheme()).toBe(true)
  expect(localStorage.getItem('isAutoTheme')).toBe('true')
  expect(server.calls).toEqual([
    { name: 'setCoookie', options: { cookie: { name: 'isAutoTheme', value: 'true' } }, silent: true },
  ])

  setCoookie.mockRejectedValue(new Error('offline'))
  // The caller learns of the failure, yet nothing is rolled back: memory and device keep 'light'.
  await expect(storage.setTheme('light')).rejects.toThrow('offline')
  expect(await storage.getTheme()).toBe('LIGHT')
  expect(localStorage.getItem('theme')).toBe('light')
})

it("tells a newcomer's server nothing before its first answer has brought the session", async () => {
  const storage = useStorageManagerStore()
  let answer = () => {}
  storage.waitForSession(new Promise<void>((resolve) => (answer = resolve)))
  const stored = storage.setTheme('LIGHT')
  // A timer runs after the pending promise callbacks, so a request that did not wait for the
  // session would have shown up by now.
  await new Promise((resolve) => setTimeout(resolve))
  expect(localStorage.getItem('theme')).toBe('LIGHT')
  expect(server.calls).toEqual([])

  answer()
  await stored
  expect(server.calls).toHaveLength(1)
})

it('remembers what it has read, also that there was nothing', async () => {
  localStorage.setItem('known', 'a')
  const storage = useStorageManagerStore()
  expect(await storage.get('known')).toBe('a')
  // The empty answer is remembered as well. '' is not nullish, so the 'b' stored below is not
  // looked up.
  expect(await storage.get('new')).toBe('')

  localStorage.setItem('new', 'b')
  localStorage.setItem('BiometricAuthModalsCount', '2')
  // Clears the device but not the memory: 'known' still reads 'a', though its stored entry is
  // gone. The count of the login offer is on the list of keys that stay.
  storage.clearCache()
  expect(await storage.get('known')).toBe('a')
  expect(await storage.get('new')).toBe('')
  expect(localStorage).toHaveLength(1)
  expect(localStorage.getItem('BiometricAuthModalsCount')).toBe('2')
})
