/*
 * Defines the shape that entries of all books take in the history and turns one into the record a
 * client reads. Names and colours come from the demo texts, looked up by status and operation
 * type. The costly fields of an operation are worked out only when its record is made.
 */
import type { AccountHistoryObjectType, AccountHistoryStatus, HistoryAccountType, HistoryItemStatusColor } from '@/api'
import type { Call } from '../area.ts'
import type { Text } from '../demo.ts'
import { fill } from '../line/catalogue.ts'

export type Topic = 'BETS' | 'DEPOSITS' | 'WITHDRAWALS' | 'EGS' | 'BONUS' | 'ZARUVEZI'

/** An entry of any book: what lists choose and sort it by. The rest is worked out only for those that are sent. */
export interface Operation {
  readonly topic: Topic
  readonly objectType: AccountHistoryObjectType
  readonly objectId: string
  readonly accountType: HistoryAccountType
  readonly status: AccountHistoryStatus
  readonly date: number
  /** The fields of its kind, for list and details alike; texts may hold both languages. */
  describe(): object
}

interface HistoryTexts {
  statuses: Record<AccountHistoryStatus, { name: Text; itemStatusColor: HistoryItemStatusColor }>
  operations: Record<AccountHistoryObjectType | 'DEPOSIT' | 'WITHDRAWAL', Text>
}

const textsOf = ({ world }: Call) => world.demo.file<HistoryTexts>('customers')

/**
 * The order matters: a record's transactionTypeId is the position here plus one, so BETS is 1 and
 * ZARUVEZI is 6. A new topic in the middle would renumber those after it.
 */
const kinds: Record<Topic, Text> = {
  BETS: { ru: 'Ставка', en: 'Bet' },
  DEPOSITS: { ru: 'Пополнение', en: 'Deposit' },
  WITHDRAWALS: { ru: 'Вывод', en: 'Withdrawal' },
  EGS: { ru: 'Казино', en: 'Casino' },
  BONUS: { ru: 'Бонус', en: 'Bonus' },
  ZARUVEZI: { ru: 'Заказ', en: 'Order' },
}

export function nameOf(
  call: Call,
  type: keyof HistoryTexts['operations'],
  words: Record<string, string | Text> = {},
): Text {
  return fill(textsOf(call).operations[type], words)
}

export const colourOf = (call: Call, status: AccountHistoryStatus) => textsOf(call).statuses[status].itemStatusColor

/**
 * A bet with the id 17 gets the rootTxId "BET-17"; the type keeps equal ids of different books
 * apart. Fields from describe() come last and would replace common ones of the same name.
 * Everything passes through call.say together, so their texts are treated like the rest.
 */
export function toRecord(call: Call, operation: Operation): unknown {
  const { topic, objectType, objectId, accountType, status, date } = operation
  return call.say({
    rootTxId: `${objectType}-${objectId}`,
    objectType,
    objectId,
    accountType,
    status,
    date,
    statusName: textsOf(call).statuses[status].name,
    itemStatusColor: colourOf(call, status),
    txTypeKind: kinds[topic],
    transactionTypeId: Object.keys(kinds).indexOf(topic) + 1,
    cardOrder: false,
    ...operation.describe(),
  })
}
