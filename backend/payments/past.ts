/*
 * Makes up a customer's earlier payments from the recipes in `history`. A recipe says how many
 * payments of each status there are; `follow` gives them amounts, systems and dates reaching back
 * from `historyUntil`, and the results of all recipes are then merged by date. The list of
 * unfinished statuses and the bank's refusal also live here and are shared with the code for new
 * payments.
 */
import type { Customer } from '../customers.ts'
import { createRandom, pick, shuffle } from '../random.ts'
import type { Direction, Payment, PaymentStatus } from './payment.ts'

interface PaymentsRecipe {
  objectType: 'PAYMENT'
  direction: Direction
  systems: string[]
  statuses: Partial<Record<PaymentStatus, number>>
  amount: [least: number, most: number]
  /** "90d", "3h". */
  within: string
}

const hour = 3_600_000
const unfinished: readonly PaymentStatus[] = ['PAY_STARTED', 'PAY_PROCESSING', 'PAY_WAITING']
const taxed = { from: 15_000, share: 0.13 }

export const isUnfinished = (status: PaymentStatus): boolean => unfinished.includes(status)

export const refusedByBank = {
  code: 'PAYMENT_ERROR',
  message: { ru: 'Банк отклонил платёж', en: 'The bank refused the payment' },
}

/** The same for a customer in every run, whatever else was drawn by lot before. Oldest first. */
export function pastPayments(customer: Customer): Omit<Payment, 'id'>[] {
  // One generator, seeded by the login, runs through all recipes in turn. One more draw, or two in
  // another order, changes everything drawn after it.
  const random = createRandom(Number(customer.login))
  return customer.history
    .filter((recipe): recipe is PaymentsRecipe => recipe.objectType === 'PAYMENT')
    .flatMap((recipe) => follow(recipe, customer.historyUntil, random))
    .sort((one, other) => one.date - other.date)
}

function follow(recipe: PaymentsRecipe, until: number, random: () => number): Omit<Payment, 'id'>[] {
  const { direction, systems, within } = recipe
  const [least, most] = recipe.amount
  // `parseInt` stops at the letter: "90d" gives 90 days and "3h" 3 hours. Any ending other than
  // "d" counts as hours.
  const span = parseInt(within) * (within.endsWith('d') ? 24 * hour : hour)
  // Keeps amounts round. Between 500 and 2000, a draw of 0.5 gives 750, which is 7.5 steps of 100,
  // rounded to 8, so the amount is 1300.
  const step = least >= 100 ? 100 : 5
  // Counts become a flat list: two PAY_EXECUTED and one PAY_CANCELLED make three entries.
  const all = Object.entries(recipe.statuses).flatMap(([status, count]) => Array<string>(count).fill(status))
  // What is still under way was begun last.
  const statuses = shuffle(all as PaymentStatus[], random).sort(
    (one, other) => Number(isUnfinished(other)) - Number(isUnfinished(one)),
  )

  // The index sets the age, and the square crowds payments towards the present: four payments over
  // 90 days lie about 5.6, 22.5, 50.6 and 90 days back. Index 0 is the latest, which is why
  // unfinished statuses were sorted to the front.
  return statuses.map((status, index) => {
    const amount = least + Math.round((random() * (most - least)) / step) * step
    const systemId = pick(systems, random)
    // 20000 withdrawn to a card bears 2600 of tax and leaves 17400. `amount` itself stays whole.
    const tax = direction === 'WITHDRAWAL' && systemId === 'card' && amount >= taxed.from ? amount * taxed.share : 0
    return {
      direction,
      systemId,
      amount,
      status,
      date: Math.round(until - span * ((index + 1) / statuses.length) ** 2),
      ndflAmounts: tax ? { origAmount: amount, taxedAmnt: amount - Math.round(tax), tax: Math.round(tax) } : null,
      ...(status === 'PAY_BAD_EXECUTED' && { error: refusedByBank }),
    }
  })
}
