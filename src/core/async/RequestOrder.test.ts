/*
 * Checks that answers arriving out of order cannot replace newer ones, by ending overlapping
 * requests in a chosen order. The early tests call the closures from begin directly; the last one
 * goes through newestOnly with a promise that it rejects late.
 */
import { expect, it } from 'vitest'
import { Deferred } from './Deferred'
import { RequestOrder } from './RequestOrder'

it('lets an earlier answer count until a later one has come', () => {
  const order = new RequestOrder()
  const first = order.begin()
  const second = order.begin()
  const third = order.begin()
  expect(first()).toBe(true)
  expect(third()).toBe(true)
  expect(second()).toBe(false)
  // Its number 2 is not below the stored 2, so asking again changes nothing.
  expect(third()).toBe(true)
})

it.each(['supersede', 'dropAll'] as const)('%s drops what is under way, and nothing that comes after', (verb) => {
  const order = new RequestOrder()
  const before = order.begin()
  order[verb]()
  expect(before()).toBe(false)
  expect(order.begin()()).toBe(true)
})

it('keeps quiet about the failure of an overtaken request only', async () => {
  const order = new RequestOrder()
  const slow = new Deferred<object>()
  const overtaken = order.newestOnly(slow.promise)
  await expect(order.newestOnly(Promise.reject(new Error('newer')))).rejects.toThrow('newer')
  slow.reject(new Error('older'))
  await expect(overtaken).resolves.toBeUndefined()
})
