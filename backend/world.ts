/*
 * Wires together what one back end needs: clock, log, random source, demo data, customers, bets,
 * sessions and the betting line. The book and the outbox receive the world itself and reach the
 * rest through it, while the customers get a callback that turns a changed balance into a push.
 * The line is built at its first reading and then kept.
 */
import { Book } from './betting/book.ts'
import { Customers } from './customers.ts'
import { Demo } from './demo.ts'
import { Line, type LineOptions } from './line/line.ts'
import { Outbox } from './outbox.ts'
import { OutsideSite, type Certificate } from './outside.ts'
import { createRandom } from './random.ts'
import { Sessions } from './sessions.ts'
import type { Push, Setting } from './setting.ts'

export interface WorldOptions {
  seed: number
  now: () => number
  log: (line: string) => void
  line: LineOptions
  certificate?: Certificate | undefined
}

/** Everything that one running back end knows. */
export class World implements Setting {
  readonly now: () => number
  readonly log: (line: string) => void
  readonly random: () => number
  readonly demo: Demo
  readonly customers: Customers
  readonly bets: Book
  readonly outside: OutsideSite
  readonly sessions = new Sessions()
  readonly outbox = new Outbox(this)
  /** Whether callers count as developers, who see more. */
  isDeveloper = false
  /**
   * Does nothing until a sender is assigned. The customers' callback reads this field at each
   * call, so a later assignment counts.
   */
  push: Push = () => {}
  private startedLine: Line | undefined

  constructor(private readonly options: WorldOptions) {
    const { seed, now, log } = options
    this.now = now
    this.log = log
    this.random = createRandom(seed)
    this.demo = new Demo(now())
    // The book gets a world whose clock, log, random source and demo are set, but whose customers
    // are not.
    this.bets = new Book(this)
    this.outside = new OutsideSite(options.certificate)
    this.customers = new Customers(this.demo, now(), (customer) =>
      this.push(customer, {
        onBalanceChange: {
          date: customer.balanceChanged,
          walletTypeId: 'MAIN',
          availableBalance: customer.balance,
        },
      }),
    )
  }

  /** Begins when somebody first looks at it, so whoever does not care for it does not wait for it. */
  get line(): Line {
    this.startedLine ??= new Line(this.demo, this.options.seed, this.now, this.options.line)
    return this.startedLine
  }
}
