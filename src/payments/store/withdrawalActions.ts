import { doCancelRequestedWithdrawals, type CancelledWithdrawals } from '@/api'
import { getApiClient } from '@/api/client'
import type { RootStore } from '@/core/app/stores/modules'
import { noop } from '@/core/async'
import { AppBusEvent, useEventsBus } from '@/core/bus'
import { convertToBaseError } from '@/core/errors'
import { randomUuid } from '@/core/utils/text'
import { mayBeDone, toOutcomeError, useCustomerFinanceStore } from '@/customer/session'
import type { PaymentsProcedureRequest, WithdrawalCancel } from '../records'
import { tellLeftFailure, tellLeftSuccess } from '../results/leftPayment'
import { log } from './listActions'
import { sendPaymentForm } from './paymentWrites'
import { PaymentSystemActions } from './systemActions'

/** Withdrawals that wait for the PIN code, or are taken back. */
export class WithdrawalActions extends PaymentSystemActions {
  override $init(store: RootStore): void {
    super.$init(store)
    useEventsBus().on(AppBusEvent.PIN_CHECK_ABANDONED, () => void this.dropHeldWithdrawal())
  }

  /** Takes back the withdrawal whose later form the customer has left. */
  async cancelUnfinishedWithdrawal(): Promise<void> {
    const { cancel, paymentError } = this.state
    this.mutations.update({ cancel: null })
    if (!mayBeDone(paymentError)) await this.takeBack(cancel)
  }

  /** For the page to which the PIN screens return. */
  holdWithdrawal(request: PaymentsProcedureRequest, heldFor: string): void {
    this.mutations.setSubmitData({ cancel: this.state.cancel, ...request, heldFor })
  }

  /** A withdrawal that has waited for the PIN will not be sent any more. */
  async dropHeldWithdrawal(held = this.state.submitData): Promise<void> {
    this.mutations.setSubmitData(null)
    await this.takeBack(held?.cancel)
  }

  async cancelRequestedWithdrawals(): Promise<CancelledWithdrawals> {
    const isStillOpen = this.rememberOpenSystem()
    const isSameCustomer = this.rememberCustomer()
    // A count that comes after the return would take the form's block away, and with it the notice of the return.
    this.statsLoads.dropAll()
    try {
      const answer = await doCancelRequestedWithdrawals(
        getApiClient(),
        (data) => data.mutations.finance.withdrawal.cancelRequestedWithdrawals,
        { options: {} },
      )
      const { totalCount, totalAmount } = answer
      if (totalCount && !isStillOpen() && isSameCustomer()) {
        tellLeftSuccess('cancelledWithdrawals', totalAmount ?? 0)
        this.renewBalance()
      }
      return answer
    } catch (reason) {
      const error = convertToBaseError(toOutcomeError(reason))
      if (mayBeDone(error) && isSameCustomer()) this.renewBalance()
      if (isStillOpen()) {
        this.mutations.update({ paymentErrorDirection: 'withdrawal' })
        this.errorHandler(error)
      } else if (isSameCustomer()) tellLeftFailure(error)
      throw error
    }
  }

  /** The customer hears nothing of it. */
  protected async takeBack(cancel: WithdrawalCancel | null | undefined | false): Promise<void> {
    if (!cancel) return
    const isSameCustomer = this.rememberCustomer()
    const payload = { ts: Date.now(), ...cancel }
    await sendPaymentForm({ direction: 'withdrawal', payload }, { id: randomUuid(), retry: 0 }).catch(
      (error: unknown) => log.warn('An unfinished withdrawal could not be cancelled.', error),
    )
    if (isSameCustomer()) this.renewBalance()
  }

  /** Quietly: mostly the connection has just been lost, and the customer is told so already. */
  protected renewBalance(): void {
    useCustomerFinanceStore().loadData(true).catch(noop)
    this.loadWithdrawalStats().catch(noop)
  }
}
