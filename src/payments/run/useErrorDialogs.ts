/*
 * Waits for `paymentError` in the payments store and turns it into a dialog. `tell` sorts the
 * errors: one that `mayBeDone` accepts leads to the transaction history, since the payment may
 * exist after all; the others are shown as failed, with a second way on when `findWayOut` knows a
 * page that helps. The promise of `tell` goes to `markUnreadUntil`, so it stays pending until the
 * dialog is answered and the navigation that follows has ended.
 */
import { HistoryFilter } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import {
  AnalyticsModalType,
  askAnywhere,
  DialogAction,
  PresetName,
  type DialogOptions,
} from '@/core/app/ui-state/dialogs'
import { failureMarkup } from '@/core/app/ui-state/outcome'
import type { AppError } from '@/core/errors'
import { RouteName } from '@/core/routing'
import { useIsStanding } from '@/core/utils/dom'
import {
  AlreadyCarriedOutError,
  mayBeDone,
  useCustomerDataStore,
  useOutcomeTexts,
  useUnreadResultStore,
} from '@/customer/session'
import { watch } from 'vue'
import type { RouteLocationRaw } from 'vue-router'
import { usePaymentsModule } from '../store/payments.module'
import { useBackToList } from '../useBackToList'
import { messageOf } from '../messageOf'

/**
 * The keys are the values of `paymentErrorDirection`, so a failed withdrawal opens the history
 * with `ALL_WITHDRAWALS`.
 */
const historyFilters = { deposit: HistoryFilter.ALL_DEPOSITS, withdrawal: HistoryFilter.ALL_WITHDRAWALS }

/** A page on which the customer can do something about the error. */
interface WayOut {
  label: string
  to: RouteLocationRaw
}

/** Tells the customer of every `paymentError`, also when a newer record takes the form off the page meanwhile. */
export function useErrorDialogs(): void {
  const { $t } = useI18n()
  const router = useAppRouter()
  const customer = useCustomerDataStore()
  const isStanding = useIsStanding()
  // The direction is known only once an error arrives, so both ways back are prepared during
  // setup.
  const backToList = { deposit: useBackToList(true), withdrawal: useBackToList(false) }
  const { state } = usePaymentsModule()
  useOutcomeTexts()

  // Self-exclusion is checked before the code: a self-excluded customer who gets
  // `DEPOSIT_LIMIT_REACHED` is led to the self-exclusion page, not to the limits. With
  // `undefined`, `tell` falls back to a plain alert.
  function findWayOut({ code }: AppError): WayOut | undefined {
    if (customer.customerData?.isSelfExcluded) {
      return { label: $t('DUV2_LEARN_MORE'), to: { name: RouteName.RESPONSIBLE_GAMBLING_SELF_EXCLUSION } }
    }
    if (code.equals('DEPOSIT_LIMIT_REACHED')) {
      return {
        label: $t('DUV2_CHANGE_DEPOSIT_LIMIT_LINK'),
        to: { name: RouteName.RESPONSIBLE_GAMBLING_DEPOSIT_LIMITS },
      }
    }
    if (code.equals('DEPOSIT_PROCESSING_ERROR')) {
      return { label: $t('DUV2_HELP_BUTTON_IN_MODAL'), to: { name: RouteName.SUPPORT } }
    }
    return undefined
  }

  async function offer({ label, to }: WayOut, options: DialogOptions) {
    const buttons = [{ label }, { label: $t('JSP_PCL_FBOT_CLOSE') }]
    // Only `CONFIRM` navigates. The answer is handed back as well, because `tell` has to know
    // whether the customer followed the link or closed the dialog.
    const answer = await askAnywhere({ presetName: PresetName.CONFIRM, options: { ...options, buttons } })
    if (answer === DialogAction.CONFIRM) await router.push(to)
    return answer
  }

  async function leadToHistory(error: AppError) {
    const to = {
      name: RouteName.CUSTOMER_TRANSACTIONS_HISTORY,
      query: { filter: historyFilters[state.paymentErrorDirection] },
    }
    const options = { title: $t('JS_CAPTION_ATTENTION'), confirmMessage: failureMarkup(error) }
    return offer({ label: $t('DUV2_TRANSACTION_HISTORY'), to }, options)
  }

  async function tell(error: AppError) {
    if (mayBeDone(error)) {
      const answer = await leadToHistory(error)
      // This payment is over, and its form may be that of a later step: another payment begins at the list.
      const isOver = error instanceof AlreadyCarriedOutError && answer === DialogAction.MODAL_CLOSE
      // The dialog can outlast the page, so `isStanding` is asked after the answer; without it a
      // customer who has moved on would be pulled back to the list.
      if (isOver && isStanding()) backToList[state.paymentErrorDirection]()
      return
    }
    const options = {
      title: $t('DUV2_OPERATION_FAILED'),
      confirmMessage: messageOf(error),
      analyticsModalType: AnalyticsModalType.WARNING,
    }
    const wayOut = findWayOut(error)
    // A way out needs two buttons and so the confirm preset; the options are otherwise the same
    // for both dialogs.
    await (wayOut ? offer(wayOut, options) : askAnywhere({ presetName: PresetName.ALERT_WARNING, options }))
  }

  watch(
    () => state.paymentError,
    (error) => error && useUnreadResultStore().markUnreadUntil(tell(error)),
  )
}
