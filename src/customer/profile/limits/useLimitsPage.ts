import { FormSchemaName } from '@/api'
import { usePageLoad } from '@/bonuses'
import { useIsStanding } from '@/core/utils/dom'
import { useFormsStore } from '@/customer/session'
import { computed } from 'vue'
import { useResponsibleGamblingStore } from './responsibleGambling.store'
import { usePinCodeCheck } from './usePinCodeCheck'
import { ChangeOutcome, limitNames, periods, type AmountLimitsType, type LimitChange } from './vocabulary'

export function useLimitsPage(kind: AmountLimitsType) {
  const store = useResponsibleGamblingStore()
  const forms = useFormsStore()
  const isStanding = useIsStanding()
  const pinCodeCheck = usePinCodeCheck(kind)
  const { state, changing, ...limits } = store.limitsOf(kind)

  /** One for each period that the server has named; null until it has answered. */
  const rows = computed(() => {
    const { limits: amounts, updatableAt } = state
    if (!amounts) return null
    return limitNames
      .filter((name) => name in amounts)
      .map((limitName) => ({
        limitName,
        limit: String(amounts[limitName] ?? ''),
        timestamp: updatableAt?.[periods[limitName].updatableAtKey] ?? 0,
        loading: changing.has(limitName),
      }))
  })

  async function handleLimit(change: LimitChange): Promise<void> {
    const outcome = await limits.change(change)
    if (outcome === ChangeOutcome.PinNeeded && isStanding()) await pinCodeCheck({ kind, change })
  }

  const { failure, reload } = usePageLoad(async (isSameVisit) => {
    // Taken first: when the load fails or the page is left, the change is gone.
    const parked = store.takeParked()
    await Promise.all([limits.load(), forms.fetchSchema(FormSchemaName.CUSTOMER_LIMITS)])
    if (parked?.kind === kind && isSameVisit()) await handleLimit(parked.change)
  })

  return { rows, schema: computed(() => forms.customerLimitsSchema), failure, reload, handleLimit }
}
