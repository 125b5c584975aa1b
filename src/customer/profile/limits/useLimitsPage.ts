/*
 * Prepares the page for either bet or deposit limits: one form row for each period, the state of
 * its changes and the handler for a submitted amount. Limits flow from the store into `rows`, and
 * a submitted form flows back through `handleLimit` to the store, whose new values rebuild the
 * rows. When a PIN code is needed, the form output is parked together with its period, and the
 * next load of the page sends it again.
 */
import { FormSchemaName } from '@/api'
import { useI18n } from '@/core/app/i18n'
import { useIsStanding } from '@/core/utils/dom'
import { useFormsStore } from '@/customer/session'
import { FormErrorKeyword, FormWidget, type FormUiSchema } from '@/forms/engine/schema'
import { storeToRefs } from 'pinia'
import { computed } from 'vue'
import { useResponsibleGamblingStore } from './responsibleGambling.store'
import { usePinCodeCheck } from './usePinCodeCheck'
import { useRestrictionLoad } from './useRestrictionLoad'
import {
  ChangeOutcome,
  getUpdatableAtKey,
  limitNames,
  periods,
  ResponsibleGamblingLimitsType,
  type AmountLimitsType,
  type ResponsibleGamblingFormOutput,
  type ResponsibleGamblingLimitName,
} from './vocabulary'

function useLimitsOfKind(kind: AmountLimitsType) {
  const store = useResponsibleGamblingStore()
  // `storeToRefs` keeps the values reactive but leaves out functions, so `load` and `change` are
  // taken from the store itself.
  const refs = storeToRefs(store)
  return kind === ResponsibleGamblingLimitsType.BET
    ? {
        limits: refs.betLimits,
        loading: refs.betLimitsLoading,
        updatableAt: refs.betLimitsUpdatableAt,
        load: store.loadBetLimits,
        change: store.setBetLimits,
      }
    : {
        limits: refs.depositLimits,
        loading: refs.depositLimitsLoading,
        updatableAt: refs.depositLimitsUpdatableAt,
        load: store.loadDepositLimits,
        change: store.setDepositLimits,
      }
}

export function useLimitsPage(kind: AmountLimitsType) {
  const { $t } = useI18n()
  const forms = useFormsStore()
  const isStanding = useIsStanding()
  const pinCodeCheck = usePinCodeCheck(kind)
  const { limits, loading, updatableAt, load, change } = useLimitsOfKind(kind)

  function uiSchema(limitName: ResponsibleGamblingLimitName): FormUiSchema {
    // The period travels as a hidden field with a default, so the form's output carries its `type`
    // without the customer choosing it.
    const { type, title, error } = periods[limitName]
    return {
      order: ['limit'],
      submitButton: null,
      validatorErrorPatterns: { common: { [FormErrorKeyword.Pattern]: $t(error) } },
      fields: {
        type: { hidden: true, default: type },
        limit: {
          title: $t(title),
          widget: FormWidget.CurrencyInput,
          options: { placeholder: $t('DUV2_ENTER_AMOUNT') },
        },
      },
    }
  }

  // Gives 0 while nothing is loaded and for a period without a moment.
  const getLimitUpdatableAt = (limitName: ResponsibleGamblingLimitName) =>
    updatableAt.value?.[getUpdatableAtKey(limitName)] ?? 0

  /** One for each period that the server has named; null until it has answered. */
  const rows = computed(() => {
    const amounts = limits.value
    if (!amounts) return null
    // The order comes from `limitNames`, not from the answer. With `{ weeklyLimit: 50, dailyLimit:
    // null }` the daily row comes first with an empty text, then the weekly one with "50"; the
    // monthly row is absent.
    return limitNames
      .filter((name) => name in amounts)
      .map((limitName) => ({
        limitName,
        limit: String(amounts[limitName] ?? ''),
        uiSchema: uiSchema(limitName),
        timestamp: getLimitUpdatableAt(limitName),
      }))
  })

  async function handleLimit(
    limitPeriod: ResponsibleGamblingLimitName,
    $event: ResponsibleGamblingFormOutput,
  ): Promise<void> {
    const outcome = await change({ ...$event, limitPeriod })
    // Other outcomes need nothing here: the store has either kept the new limits or dealt with the
    // failure.
    if (outcome === ChangeOutcome.PinNeeded && isStanding()) await pinCodeCheck({ kind, limitPeriod, $event })
  }

  const schema = computed(() => forms.customerLimitsSchema)
  const { failure, reload } = useRestrictionLoad(
    async (isSameVisit, parked) => {
      // Both must succeed before a parked change is sent; if one fails, the change is not carried
      // out.
      await Promise.all([load(), forms.fetchSchema(FormSchemaName.CUSTOMER_LIMITS)])
      if (parked?.kind === kind && isSameVisit()) await handleLimit(parked.limitPeriod, parked.$event)
    },
    () => Boolean(limits.value && schema.value),
  )

  return { rows, loading, schema, failure, reload, handleLimit }
}
