import type { Customer, Customers } from './customers.ts'
import type { Demo } from './demo.ts'
import type { Line } from './line/line.ts'

/** Sends a message to the sockets of one customer; the member is named like the subscription. */
export type Push = (customer: Customer, message: Readonly<Record<string, unknown>>) => void

/** What the books, which the world is made of, know of it themselves. */
export interface Setting {
  readonly now: () => number
  readonly demo: Demo
  readonly customers: Customers
  readonly line: Line
  push: Push
}
