/*
 * Keeps an account for each partner of a world and tests times against a chosen range. The
 * accounts begin with a made-up history for one login, built by withPast; partnerOf adds an empty
 * account for another customer on first use. Callers change the lists they are given, as
 * creditRegistration does, so they must put new entries in front themselves.
 */
import type { AffiliateOperation } from '@/api'
import { keptFor } from '../area.ts'
import type { Customer } from '../customers.ts'
import { toCents } from '../payments/book.ts'
import { createRandom, pick } from '../random.ts'
import type { World } from '../world.ts'

export interface Registration {
  readonly login: string
  readonly bonusCode: string | null
  /** In seconds. */
  readonly createdAt: number
  /**
   * A function, so that a deposit made after the registration is seen at the time of asking.
   */
  readonly hasDeposited: () => boolean
}

/** A partner's account. Its lists begin with the newest. */
export interface Partner {
  readonly codes: string[]
  readonly operations: AffiliateOperation[]
  readonly registrations: Registration[]
  /** To the partners' own site. */
  isMoved: boolean
}

export const maxCodes = 4
export const profitPercent = 25

const day = 24 * 3600
const pastDays = 183
const operationTypes = { bet: 26, payout: 27, bonusCharge: 237 }

const accounts = keptFor((world: World) => {
  const partners = world.customers.all.filter(({ login }) => login === '1000002')
  return new Map(partners.map((customer) => [customer, withPast(customer, toSeconds(world.now()))]))
})

export const toSeconds = (time: number): number => Math.floor(time / 1000)

export const isPartner = ({ data }: Customer): boolean => data['affiliatePartnerStatus'] === 'YES'

/**
 * Does not ask isPartner, so the caller must. A new account is stored at once, and what is added
 * to its lists is there on the next call.
 */
export function partnerOf(world: World, customer: Customer): Partner {
  const partner = accounts(world).get(customer) ?? { codes: [], operations: [], registrations: [], isMoved: false }
  accounts(world).set(customer, partner)
  return partner
}

/** Codes are told apart without regard to case, among all partners. */
export function findCode(world: World, typed: string): { partner: Partner; code: string } | undefined {
  for (const partner of accounts(world).values()) {
    // The code comes back as it is stored: a typed "marmot" gives "MARMOT".
    const code = partner.codes.find((known) => known.toLowerCase() === typed.toLowerCase())
    if (code) return { partner, code }
  }
  return undefined
}

/** "7" is today and the six days before it, "m03/2024" a month. Tests a time in seconds. */
export function within(range: string, now: number): (seconds: number) => boolean {
  const [, month, year] = /^m(\d\d)\/(\d{4})$/.exec(range) ?? []
  const today = new Date(now)
  // Counts in local days: "7" on 10 March gives 10 + 1 - 7, the midnight that begins 4 March. Date
  // numbers months from 0, hence the minus one for a month.
  const from = month
    ? new Date(Number(year), Number(month) - 1).getTime()
    : new Date(today.getFullYear(), today.getMonth(), today.getDate() + 1 - Number(range)).getTime()
  // The start of the following month, itself outside the range; 12 rolls over to January of the
  // next year.
  const until = month ? new Date(Number(year), Number(month)).getTime() : Infinity
  return (seconds) => seconds * 1000 >= from && seconds * 1000 < until
}

function withPast({ login }: Customer, now: number): Partner {
  // Seeded by the login, so the draws repeat; one more or one less call of random() shifts all
  // that follow.
  const random = createRandom(Number(login))
  const codes = ['MARMOT', 'VOLOGDA10']
  const operations: AffiliateOperation[] = []
  const registrations: Registration[] = []

  function book(date: number, typeId: number, { pendingCredit = 0, pendingDebit = 0, credit = 0 }) {
    const [last = { balance: 0, pendingBalance: 0 }] = operations
    const pendingBalance = toCents(last.pendingBalance + pendingCredit - pendingDebit)
    const balance = toCents(last.balance + credit)
    operations.unshift({ date, typeId, debit: 0, credit, pendingDebit, pendingCredit, balance, pendingBalance })
  }

  // Goes from the oldest day to the latest, because entries are put in front and book builds its
  // balances on the one at index 0.
  for (let daysAgo = pastDays; daysAgo > 0; daysAgo -= 1) {
    const date = now - daysAgo * day + Math.floor(random() * day)
    const pending = operations[0]?.pendingBalance ?? 0
    // A payout moves the whole pending sum: 300 pending and a balance of 50 become 0 and 350.
    if (daysAgo % 30 === 12) book(date, operationTypes.payout, { pendingDebit: pending, credit: pending })
    else if (daysAgo % 30 === 20) book(date, operationTypes.bonusCharge, { pendingDebit: toCents(pending / 10) })
    else if (daysAgo % 2 === 1) book(date, operationTypes.bet, { pendingCredit: toCents(20 + random() * 400) })
    if (daysAgo % 4 === 1) {
      const bonusCode = pick([...codes, null], random)
      const hasDeposited = () => daysAgo % 8 === 1
      registrations.unshift({ login: String(900_000 + daysAgo), bonusCode, createdAt: date, hasDeposited })
    }
  }
  return { codes, operations, registrations, isMoved: false }
}
