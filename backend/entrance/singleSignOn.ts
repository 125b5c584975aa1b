import { randomUUID } from 'node:crypto'
import { keptFor } from '../area.ts'
import type { Customer } from '../customers.ts'
import type { World } from '../world.ts'

/** In the real world a server of its own. It is off until somebody switches it on. */
export const singleSignOn = keptFor((_world: World) => ({ isOn: false, tickets: new Map<string, Customer>() }))

export function issueTicket(world: World, customer: Customer): string {
  const ticket = randomUUID()
  singleSignOn(world).tickets.set(ticket, customer)
  return ticket
}

/** Every ticket counts once. */
export function takeTicket(world: World, ticket: string): Customer | undefined {
  const { tickets } = singleSignOn(world)
  const customer = tickets.get(ticket)
  tickets.delete(ticket)
  return customer
}
