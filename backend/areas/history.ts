/*
 * Shows a customer's operations, as a filtered page or one by one. Both queries search the list
 * that `operationsOf` gives and turn only what they return into records.
 */
import type { CustomerHistoryItemRequest, CustomerHistoryRequest, HistoryDateType, HistoryFilter } from '@/api'
import type { Area, Call } from '../area.ts'
import { operationsOf } from '../history/books.ts'
import { colourOf, toRecord, type Operation } from '../history/operation.ts'

const hour = 3_600_000
/**
 * A month is a flat 30.5 days, or 732 hours, whatever the calendar says.
 */
const units: Record<HistoryDateType, number> = { HOUR: hour, DAY: 24 * hour, MONTH: 30.5 * 24 * hour }

export default {
  queries: {
    'account.getHistory': (call: Call<CustomerHistoryRequest>) => {
      const { filter, dateType, dateRange, page, rows } = call.input
      // The period runs back from this moment, not from midnight: a range of 2 with DAY covers the
      // last 48 hours.
      const since = call.world.now() - dateRange * units[dateType]
      const found = operationsOf(call).filter((one) => one.date >= since && passes(call, one, filter))
      // `count` covers all that passed the filter, not just this page. Pages start at zero, so
      // page 1 with 20 rows gives the items at 20 to 39.
      return {
        count: found.length,
        items: found.slice(page * rows, (page + 1) * rows).map((one) => toRecord(call, one)),
      }
    },

    'account.getHistoryItemV2': (call: Call<CustomerHistoryItemRequest>) => {
      const { id, group, accountType } = call.input
      // Without an account type, the first operation with this group and id is taken.
      const found = operationsOf(call).find(
        (one) => one.objectType === group && one.objectId === id && (!accountType || one.accountType === accountType),
      )
      return { item: found ? toRecord(call, found) : null }
    },
  },
} satisfies Area

/** A filter's name is a stage, and after it may come a topic or a wallet: "PENDING", "COMPLETED_BETS", "ALL_SBC". */
function passes(call: Call, { topic, status, accountType }: Operation, filter: HistoryFilter): boolean {
  // This name is a topic as a whole and has no stage.
  if (filter === 'ZARUVEZI') return topic === filter
  const [stage, wanted] = filter.split('_')
  // Each stage other than ALL and PENDING means "not pending". "COMPLETED_BETS" thus drops what is
  // coloured PENDING, then keeps the topic BETS.
  if (stage !== 'ALL' && (stage === 'PENDING') !== (colourOf(call, status) === 'PENDING')) return false
  if (wanted === 'PAYMENTS') return topic === 'DEPOSITS' || topic === 'WITHDRAWALS'
  return !wanted || wanted === topic || wanted === accountType
}
