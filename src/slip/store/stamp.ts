import { findOpenWrite, forgetOpenWrite, keepOpenWrite, useCustomerDataStore, type OpenWrite } from '@/customer/session'
import type { SlipEntryId } from '../slipEntryId'
import type { SlipContext } from './context'

export interface Stamp {
  readonly timestamp: number
  /** An earlier press with this stamp may have got through, and its answer is then the one that comes. */
  readonly isRepeat: boolean
}

const describeBet = (runners: readonly SlipEntryId[]) => `bet on ${[...runners].sort().join(' ')}`

/**
 * The time stamp by which the server knows a bet, and places it once.
 *
 * It belongs to a customer and to the runners in their slip. From the first press until the server has said what became
 * of the bet, every press for these runners carries it: also with another stake, after a restart or a new login, and
 * when another bet was placed in between.
 */
export function useStamp({ selected }: SlipContext) {
  const customer = useCustomerDataStore()
  let lastTimestamp = 0
  let taken: OpenWrite | undefined

  const findOpen = () => findOpenWrite(customer.login, describeBet(selected.selectedEntriesIds))

  function begin(): OpenWrite {
    // The phone's clock may stand or be set back; a stamp that was used before would name the earlier bet.
    lastTimestamp = Math.max(Date.now(), lastTimestamp + 1)
    const subject = describeBet(selected.selectedEntriesIds)
    return { customer: customer.login, subject, id: String(lastTimestamp), at: lastTimestamp }
  }

  function take(): Stamp {
    const open = findOpen()
    taken = open ?? begin()
    keepOpenWrite(taken)
    return { timestamp: taken.at, isRepeat: open !== undefined }
  }

  /** The server has said what became of the bet, so the next one is new. */
  function giveUp() {
    if (taken) forgetOpenWrite(taken)
  }

  /** The customer may not have read what the server has said, and would place the bet again. */
  function takeBack() {
    if (taken) keepOpenWrite(taken)
  }

  /** Runners that leave by themselves, because they have closed, do not make another bet of it. */
  function keepFor(remaining: readonly SlipEntryId[]) {
    const open = findOpen()
    if (!open) return
    forgetOpenWrite(open)
    keepOpenWrite({ ...open, subject: describeBet(remaining) })
  }

  return { take, giveUp, takeBack, keepFor }
}

export type StampKeeper = ReturnType<typeof useStamp>
