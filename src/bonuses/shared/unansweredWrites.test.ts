/*
 * Checks against the real local storage format that identifiers outlive their creator, expire in
 * time and survive unreadable contents.
 */
import { expect, it, vi } from 'vitest'
import { createUnansweredWrites } from './unansweredWrites'

const minute = 60_000

it('keeps an identifier for as long as the server surely knows it', () => {
  vi.useFakeTimers()
  // The two instances share nothing but the storage key, as before and after a restart.
  createUnansweredWrites('orders').keep('301', 'a')
  const afterRestart = createUnansweredWrites('orders')
  vi.advanceTimersByTime(8 * minute)
  expect(afterRestart.find('301')).toBe('a')
  vi.advanceTimersByTime(minute)
  expect(afterRestart.find('301')).toBeUndefined()
})

// No JSON, no array, and an array whose items are no complete writes.
it.each(['{', '{}', '[null, {"subject": "301"}]'])('begins anew with a broken store: %s', (text) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  localStorage.setItem('orders', text)
  const writes = createUnansweredWrites('orders')
  expect(writes.find('301')).toBeUndefined()
  writes.keep('301', 'b')
  expect(writes.find('301')).toBe('b')
})
