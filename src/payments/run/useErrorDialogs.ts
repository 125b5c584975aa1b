import { HistoryFilter } from '@/api'
import { useEarlyTexts } from '@/core/app/composables/useEarlyTexts'
import { useI18n } from '@/core/app/i18n'
import { useAppRouter } from '@/core/app/stores/router'
import { AnalyticsModalType, DialogAction, PresetName, type DialogOptions } from '@/core/app/ui-state/dialogs'
import type { AppError } from '@/core/errors'
import { RouteName } from '@/core/routing'
import { AlreadyCarriedOutError, OutcomeUnknownError, useCustomerDataStore } from '@/customer/session'
import { watch } from 'vue'
import type { RouteLocationRaw } from 'vue-router'
import { usePaymentsModule } from '../store/payments.module'
import { useBackToList } from '../useBackToList'
import { messageOf, useOwnDialogs } from '../useOwnDialogs'

const OUTCOME_UNKNOWN_TEXT = 'DUV2_PAYMENT_OUTCOME_UNKNOWN'
const ALREADY_SENT_TEXT = 'DUV2_PAYMENT_ALREADY_SENT'

const historyFilters = { deposit: HistoryFilter.ALL_DEPOSITS, withdrawal: HistoryFilter.ALL_WITHDRAWALS }

/** A page on which the customer can do something about the error. */
interface WayOut {
  label: string
  to: RouteLocationRaw
}

/** Tells the customer of every `paymentError`. */
export function useErrorDialogs(): void {
  const { $t } = useI18n()
  const router = useAppRouter()
  const customer = useCustomerDataStore()
  const ask = useOwnDialogs()
  const backToList = { deposit: useBackToList(true), withdrawal: useBackToList(false) }
  const { state } = usePaymentsModule()
  useEarlyTexts(OUTCOME_UNKNOWN_TEXT, ALREADY_SENT_TEXT)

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
    const answer = await ask({ presetName: PresetName.CONFIRM, options: { ...options, buttons } })
    if (answer === DialogAction.CONFIRM) await router.push(to)
    return answer
  }

  async function leadToHistory(text: string) {
    const to = {
      name: RouteName.CUSTOMER_TRANSACTIONS_HISTORY,
      query: { filter: historyFilters[state.paymentErrorDirection] },
    }
    const options = { title: $t('JS_CAPTION_ATTENTION'), confirmMessage: $t(text) }
    return offer({ label: $t('DUV2_TRANSACTION_HISTORY'), to }, options)
  }

  async function tell(error: AppError) {
    if (error instanceof OutcomeUnknownError) {
      await leadToHistory(OUTCOME_UNKNOWN_TEXT)
      return
    }
    if (error instanceof AlreadyCarriedOutError) {
      // This payment is over, and its form may be that of a later step: another payment begins at the list.
      const answer = await leadToHistory(ALREADY_SENT_TEXT)
      if (answer === DialogAction.MODAL_CLOSE) backToList[state.paymentErrorDirection]()
      return
    }
    const options = {
      title: $t('DUV2_OPERATION_FAILED'),
      confirmMessage: messageOf(error),
      analyticsModalType: AnalyticsModalType.WARNING,
    }
    const wayOut = findWayOut(error)
    await (wayOut ? offer(wayOut, options) : ask({ presetName: PresetName.ALERT_WARNING, options }))
  }

  watch(
    () => state.paymentError,
    (error) => error && tell(error),
  )
}
