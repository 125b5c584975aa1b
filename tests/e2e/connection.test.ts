/*
 * Pays into one customer's account in the backend while his live page is open, and reads the
 * banner to see whether the balance follows. The sums add up from 12 480.50 by 100 each time, so
 * the steps depend on their order.
 */
import { expect, it } from 'vitest'
import { useApp } from './app'

const app = useApp()

it("keeps the customer's balance right while the socket comes and goes", async () => {
  app.expectComplaint(/WebSocket connection to .*\/subscriptions' failed/)
  const { world, mishaps } = app.backend
  const page = await app.open({ customer: '1000001', path: '/live' })
  const balance = (timeout = 15_000) => expect.poll(() => page.getByRole('banner').innerText(), { timeout })
  const pay = (amount: number) => {
    const customer = world.customers.find('1000001')
    if (customer) world.customers.changeBalance(customer, amount, world.now())
  }
  await balance().toMatch(/12\s480\.50/)
  pay(100)
  await balance().toMatch(/12\s580\.50/)

  // Nobody is told of this payment. The new socket is there after a second, polling would begin after five.
  mishaps.add({ kind: 'socket-dropped' })
  pay(100)
  // The limit of 4.5 seconds falls before polling could help, so only a new socket can pass this
  // step.
  await balance(4500).toMatch(/12\s680\.50/)

  mishaps.add({ kind: 'offline', operation: '/subscriptions' })
  pay(100)
  await balance().toMatch(/12\s780\.50/)
})
