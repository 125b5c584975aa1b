/*
 * Checks the history through the client's own API functions against a back end started for these
 * tests. All tests share that back end and one visitor, logged in as customer 1000002, and they
 * only read, so their order does not matter. Most compare lists got with different filters or
 * periods, so they hold no fixed amounts or ids.
 */
import { getCustomerHistoryItem, getCustomerHistoryList, type CustomerHistoryRequest, type HistoryFilter } from '@/api'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { Backend } from '../server.ts'
import { Visitor } from '../testVisitor.ts'

const backend = new Backend({ seed: 1, line: { frozen: true } })
let visitor: Visitor

beforeAll(async () => {
  visitor = new Visitor(await backend.listen())
  // With no PIN code set, takePinCheck lets this customer through at once.
  backend.world.customers.find('1000002')!.pinCode = null
  await visitor.logIn('1000002')
})
afterAll(() => backend.close())

/**
 * Asks for a year in one page. The comparisons below need whole lists, so they hold only while the
 * customer has no more than 1000 operations. `more` comes last and can replace any default.
 */
async function list(filter: HistoryFilter, more: Partial<CustomerHistoryRequest> = {}) {
  const { items } = await getCustomerHistoryList(visitor, ({ queries }) => queries.account.getHistory, {
    options: { filter, dateType: 'MONTH', dateRange: 12, page: 0, rows: 1000, splitEventName: true, ...more },
  })
  return items
}

const open = (id: string, group: 'BET' | 'PAYMENT') =>
  getCustomerHistoryItem(visitor, ({ queries }) => queries.account.getHistoryItemV2, {
    options: { id, group, splitEventName: true },
  })

it('parts all operations among the tabs, and among pending and completed', async () => {
  const keysOf = async (...filters: HistoryFilter[]) =>
    (await Promise.all(filters.map((filter) => list(filter))))
      .flatMap((items) => items.map(({ rootTxId }) => rootTxId))
      .sort()
  const all = await keysOf('ALL')
  // Rules out duplicates in the full list. The sorted keys of the tabs must then equal it exactly,
  // so an operation that is in two tabs, or in none, fails the test.
  expect(new Set(all).size).toBe(all.length)
  expect(await keysOf('ALL_BETS', 'ALL_DEPOSITS', 'ALL_WITHDRAWALS', 'ALL_EGS', 'ALL_BONUS', 'ZARUVEZI')).toEqual(all)
  expect(await keysOf('PENDING', 'COMPLETED')).toEqual(all)
})

it('gives a period as the top of the whole list', async () => {
  const all = await list('ALL')
  const month = await list('ALL', { dateType: 'DAY', dateRange: 30 })
  expect(month).toEqual(all.filter(({ date }) => date > Date.now() - 30 * 86_400_000))
  expect(month).toEqual(all.slice(0, month.length))
})

it('has a past of every kind of bet and every end', async () => {
  const bets = (await list('ALL_BETS')).filter((item) => item.objectType === 'BET')
  // All three fields go into one flat list, so each expected value has to occur somewhere, in no
  // particular combination. The outcomes can come only from singles, as other bets report
  // UNDEFINED.
  expect(bets.flatMap(({ betType, status, outcomeState }) => [betType, status, outcomeState])).toEqual(
    expect.arrayContaining([
      'SINGLE',
      'EXPRESS',
      'SYSTEM',
      'BET_PENDING',
      'BET_WAITING',
      'BET_CALCULATED_CHECKED',
      'BET_CALCULATED_CASHOUT',
      'WIN',
      'LOSE',
      'RETURN',
      'WIN_HALF',
      'LOSE_HALF',
    ]),
  )
})

it("opens the caller's own operations only", async () => {
  const [own] = await list('ALL_BETS')
  expect((await open(own?.objectId ?? '', 'BET')).item).toMatchObject({ rootTxId: own?.rootTxId })
  // Another customer's bet is taken straight from the back end; asked for by this visitor, it
  // comes back as null.
  const [other] = backend.bets.of(backend.world.customers.find('1000001')!)
  expect((await open(String(other?.id), 'BET')).item).toBeNull()
})
