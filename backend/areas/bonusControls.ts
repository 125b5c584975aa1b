/*
 * Builds the "Bonuses" section of the control page and serves the two routes that its buttons
 * call. The view reads the bonus codes and lists each customer with their points, bonus operations
 * and controls. A pressed control posts its login and amount to a route, which finds the customer,
 * changes the points or the cashback and answers with the new total.
 */
import type { TextPlaceholder } from '@/api'
import type { Area } from '../area.ts'
import { bonusOperationsOf } from '../bonuses/book.ts'
import { bonusesOf } from '../bonuses/campaigns.ts'
import { cashbackOf } from '../bonuses/cashback.ts'
import { changePoints } from '../bonuses/points.ts'
import { customerIn, numberIn, readJson, type Control } from '../sections.ts'

/**
 * `what` must be the last part of a route key below, as the control reaches its route by this
 * text: `points` gives `POST /backend/bonuses/points`.
 */
const give = (label: string, what: string, login: string): Control => ({
  label,
  call: `POST /backend/bonuses/${what}`,
  values: { login },
  fields: [{ name: 'amount', label: 'Amount', isNumber: true, value: 1000 }],
})

/**
 * A text pattern replaces just the first place where the name occurs. The trim removes the space
 * left by a missing currency: 50 with `EUR` gives "50 EUR", without it "50".
 */
const fillIn = (text: string, placeholders: readonly TextPlaceholder[]) =>
  placeholders.reduce(
    (filled, { name, value, currency }) => filled.replace(name, `${value} ${currency ?? ''}`.trim()),
    text,
  )

export default {
  sections: [
    {
      id: 'bonuses',
      title: 'Bonuses',
      order: 45,
      view: ({ world }) => {
        const { bonusCodes } = world.demo.file<{ bonusCodes: { code: string }[] }>('promotions')
        return {
          note: `Each customer can use each of these codes once: ${bonusCodes.map(({ code }) => code).join(', ')}.`,
          rows: world.customers.all.map((customer) => ({
            id: customer.login,
            title: `${customer.login}: ${customer.points} points, ${bonusesOf(world, customer).length} bonuses`,
            lines: bonusOperationsOf(customer).map(
              ({ name, placeholders, points, credit }) =>
                `${fillIn(name.en, placeholders)}: ${points} points taken, ${credit} ${customer.currency} paid`,
            ),
            controls: [
              give('Give points', 'points', customer.login),
              ...(customer.cashback ? [give('Add cashback', 'cashback', customer.login)] : []),
            ],
          })),
        }
      },
    },
  ],

  routes: {
    'POST /backend/bonuses/points': async (call) => {
      const told = await readJson(call)
      const customer = customerIn(told, call.world)
      // Points stay whole: 10.7 is cut to 10, and -10.7 to -10.
      changePoints(call.world, customer, Math.trunc(numberIn(told, 'amount', -customer.points)))
      return { points: customer.points }
    },

    'POST /backend/bonuses/cashback': async (call) => {
      const told = await readJson(call)
      const customer = customerIn(told, call.world)
      // The assignment yields the new total, so both the push and the answer carry the sum held,
      // not the sum added: 200 held and 1000 given make 1200.
      const amount = (cashbackOf(customer).amount += numberIn(told, 'amount', 0))
      call.world.push(customer, { onUpdatedCashback: { amount } })
      return { amount }
    },
  },
} satisfies Area
