/*
 * Lists recent bets across customers and lets bets be refused or settled and freebets be given by
 * hand. The view only describes its controls: each names a call, and the route keyed by that same
 * string carries it out through the book, so the two must be changed together.
 */
import { Refusal, type Route } from '../area.ts'
import { customerIn, numberIn, readJson, type Control, type Section } from '../sections.ts'
import { payoutOf, type Bet } from './bet.ts'

/**
 * The keys are sent back as the result to settle with; the values are button labels.
 */
const results = { WIN: 'Win', LOSE: 'Lose', RETURN: 'Return' } as const
const mostShown = 30

export const betsSection: Section = {
  id: 'bets',
  title: 'Bets',
  order: 40,
  // Building the view is not a pure read: asking the book for a customer's bets enters the
  // ready-made ones on first use and settles those that are due, which can change balances.
  // Sorting comes before the cut, so the 30 shown are the newest of all customers together.
  view: ({ world: { bets, customers } }) => ({
    note: `Bets are settled when their events end. Bets still to be refused: ${bets.refusals.length}.`,
    controls: [
      { label: 'Refuse the next bet', call: 'POST /backend/bets/refuse' },
      {
        label: 'Give a freebet',
        call: 'POST /backend/bets/freebet',
        fields: [
          { name: 'login', label: 'To', choices: customers.all.map(({ login }) => ({ value: login, label: login })) },
          { name: 'amount', label: 'Amount', isNumber: true, value: 500 },
        ],
      },
    ],
    rows: customers.all
      .flatMap((customer) => bets.of(customer))
      .sort((one, other) => other.acceptedAt - one.acceptedAt)
      .slice(0, mostShown)
      .map((bet) => ({
        id: bet.id,
        title: `${bet.customer.login}: ${bet.type.toLowerCase()}, ${bet.stake} ${bet.customer.currency} at ${bet.odds}`,
        lines: [...bet.legs.map(({ event, runner }) => `${event.name.en}: ${runner.name.en}`), describeState(bet)],
        controls: bet.settlement ? [] : settleControls(bet),
      })),
  }),
}

function describeState(bet: Bet): string {
  if (!bet.settlement) return `In play, can win ${payoutOf(bet)}`
  const { outcome, payout } = bet.settlement
  return `${{ WIN: 'Won', LOSE: 'Lost', RETURN: 'Returned', CASHED_OUT: 'Cashed out' }[outcome]}, paid ${payout}`
}

/**
 * Offered only while a bet has no settlement, since the book refuses to settle one that is no
 * longer in play.
 */
function settleControls({ id }: Bet): Control[] {
  return Object.entries(results).map(([result, label]) => ({
    label,
    call: 'POST /backend/bets/settle',
    values: { id, result },
  }))
}

export const betControls: Record<string, Route> = {
  'POST /backend/bets/refuse': async (call) => {
    await readJson(call)
    call.world.bets.refuseNext()
  },
  'POST /backend/bets/freebet': async (call) => {
    const told = await readJson(call)
    call.world.bets.giveFreebet(customerIn(told, call.world), { amount: numberIn(told, 'amount', 0.01) })
  },
  'POST /backend/bets/settle': async (call) => {
    const told = await readJson(call)
    // Searching the fixed list both rejects unknown values and narrows the type. CASHED_OUT is not
    // accepted here.
    const result = (['WIN', 'LOSE', 'RETURN'] as const).find((known) => known === told['result'])
    if (!result) throw new Refusal('WRONG_VALUE', '"result" must be WIN, LOSE or RETURN.')
    // Legs that already have a result keep it, so choosing WIN does not win an express with a leg
    // already lost.
    call.world.bets.settle(numberIn(told, 'id'), result)
  },
}
