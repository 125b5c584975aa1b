import {
  ApiRequestAbortedError,
  getWriteOutcome,
  GqlApiAccessDeniedError,
  writeLifetime,
  WriteOutcome,
  type GqlRequestOptions,
} from '@/api/client'
import { useEarlyTexts } from '@/core/app/composables/useEarlyTexts'
import { AppError, convertToBaseError } from '@/core/errors'
import { randomUuid } from '@/core/utils/text'
import { useCustomerDataStore } from '../state/customerData.store'
import { useCustomerMemory } from '../state/sessionEnd'
import { useUserStore } from '../user/user.store'
import { findOpenWrite, forgetOpenWrite, keepOpenWrite } from './openWrites'
import { useUnreadResultStore } from './unreadResult.store'

const OUTCOME_UNKNOWN_TEXT = 'DUV2_PAYMENT_OUTCOME_UNKNOWN'
const ALREADY_SENT_TEXT = 'DUV2_PAYMENT_ALREADY_SENT'

/** Nobody knows whether the write was carried out. It must not be called a failure. */
export class OutcomeUnknownError extends AppError {
  override name = 'OutcomeUnknownError'

  constructor(cause = new AppError()) {
    super({ message: `BTR_${OUTCOME_UNKNOWN_TEXT}`, code: cause.code, originalError: cause })
  }
}

/** An earlier try of the same write was carried out, so this one was not. The next one is new. */
export class AlreadyCarriedOutError extends AppError {
  override name = 'AlreadyCarriedOutError'

  constructor(cause = new AppError()) {
    super({ message: `BTR_${ALREADY_SENT_TEXT}`, code: cause.code, originalError: cause })
  }
}

/** Such a write must not be called a failure, nor taken back. */
export const mayBeDone = (failure: unknown): boolean =>
  failure instanceof OutcomeUnknownError || failure instanceof AlreadyCarriedOutError

/** For whoever shows these two errors: their texts cannot be asked for any more when the connection is lost. */
export const useOutcomeTexts = () => useEarlyTexts(OUTCOME_UNKNOWN_TEXT, ALREADY_SENT_TEXT)

/** What a failed write is for its caller: a refusal, or something that must not be called a failure. */
export function toOutcomeError(failure: unknown, { isRepeat = false } = {}): Error {
  const outcome = getWriteOutcome(failure, { isRepeat })
  const error = convertToBaseError(failure)
  // An ended session is for the application's own handler, whatever became of the write.
  if (outcome === WriteOutcome.NOT_CARRIED_OUT || error instanceof GqlApiAccessDeniedError) return error
  return outcome === WriteOutcome.UNKNOWN ? new OutcomeUnknownError(error) : new AlreadyCarriedOutError(error)
}

export interface MoneyWrite {
  readonly requestOptions: GqlRequestOptions
  /** When the first try went out. */
  readonly at: number
  /** An earlier try with the same identifier may have been carried out. */
  readonly isRepeat: boolean
}

/**
 * Sends writes that move money or points so that each is carried out once, however often the customer tries.
 *
 * A write is open from its first try until the server has said what became of it. While it is, a new try about the same
 * subject carries its identifier, also after a restart and a new login; another customer never meets it.
 *
 *     const answer = await sendOnce('exchange 500', ({ requestOptions }) => doEncashBonus(…, requestOptions))
 */
export function useMoneyWrites() {
  const customer = useCustomerDataStore()
  const rememberCustomer = useCustomerMemory()
  const { setLastDone } = useUnreadResultStore()
  useOutcomeTexts()

  /**
   * Fails with `OutcomeUnknownError` while nobody knows, with `AlreadyCarriedOutError` when an earlier try was carried
   * out with other values, and with the server's own error when it has refused.
   */
  async function sendOnce<Answer>(subject: string, send: (write: MoneyWrite) => Promise<Answer>): Promise<Answer> {
    // After a restart the record may be late. Without the name the next customer on this phone could be answered with
    // what the last one has bought.
    const isSameCustomer = rememberCustomer()
    if (!customer.login) await useUserStore().loadCustomerData(true)
    if (!isSameCustomer()) throw new ApiRequestAbortedError()
    const earlier = findOpenWrite(customer.login, subject)
    if (earlier && Date.now() - earlier.at >= writeLifetime) {
      // The server may have forgotten it, and would carry it out twice. Who has looked into the history may try anew.
      forgetOpenWrite(earlier)
      throw new OutcomeUnknownError()
    }

    const write = earlier ?? { customer: customer.login, subject, id: randomUuid(), at: Date.now() }
    const isRepeat = earlier !== undefined
    keepOpenWrite(write)
    setLastDone(undefined)
    function noteDone() {
      // Nobody is told after the end of the session, so the customer may try it again.
      if (!isSameCustomer()) return
      forgetOpenWrite(write)
      setLastDone(write)
    }

    try {
      // No layer below may repeat it: the notice of a lost connection would send it from whichever page is open then.
      const answer = await send({ requestOptions: { id: write.id, retry: 0 }, at: write.at, isRepeat })
      noteDone()
      return answer
    } catch (error) {
      const outcome = getWriteOutcome(error, { isRepeat })
      if (outcome === WriteOutcome.CARRIED_OUT) noteDone()
      else if (outcome === WriteOutcome.NOT_CARRIED_OUT) forgetOpenWrite(write)
      // Another try, sent from a page that was left, may have been answered meanwhile. That answer was not for this one.
      else if (!findOpenWrite(write.customer, subject)) keepOpenWrite(write)
      throw toOutcomeError(error, { isRepeat })
    }
  }

  return { sendOnce }
}
