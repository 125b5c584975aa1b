/*
 * Keeps the filters of the registrations and turns the loaded customers into rows. Tab and period
 * go through `useFilteredLoad` to the server, while the bonus code only narrows the rows here. The
 * list, its filter and its failure lie in the affiliate module's state, from which the view is
 * computed.
 */
import { useI18n } from '@/core/app/i18n'
import { computed, onBeforeMount, shallowRef } from 'vue'
import { useAffiliateModule } from '../partner/affiliate.module'
import type { RegistrationsFilter } from '../partner/affiliateState'
import { AffiliateDateRange } from '../partner/periods'
import { useFilteredLoad } from '../partner/useFilteredLoad'
import { allCodes, getRegistrationRows, getUsedCodes } from './rows'

export enum AffiliateRegistrationsTab {
  ALL = 'ALL',
  DEPOSITARY = 'DEPOSITARY',
}

/** The server filters by tab and period; the code is chosen among what it has sent. */
export function useRegistrations() {
  const { $t } = useI18n()
  const { state, getters, actions } = useAffiliateModule()

  const filter = shallowRef<RegistrationsFilter>({ isDepositedOnly: false, range: AffiliateDateRange.ThirtyDays })
  const bonusCode = shallowRef(allCodes)

  const { load, choose } = useFilteredLoad({
    filter,
    // After a load that brought no new list, the tab and period return to those of the list still
    // shown.
    getHeldFilter: () => state.affiliatedCustomersFilter,
    request: (chosen) => actions.fetchAffiliateCustomers({ ...chosen, bonusCode: '' }),
  })
  onBeforeMount(() => load())

  function onTabClick(tab: string) {
    const depositary: string = AffiliateRegistrationsTab.DEPOSITARY
    return choose({ ...filter.value, isDepositedOnly: tab === depositary })
  }

  function onDateFilterChange(range: string) {
    // A list for another period may lack the chosen code, which would leave no rows.
    bonusCode.value = allCodes
    return choose({ ...filter.value, range })
  }

  // The rows narrow at once; the reload asks for the same tab and period again.
  function onBonusCodesFilterChange(code: string) {
    bonusCode.value = code
    return load()
  }

  return {
    filter,
    bonusCode,
    isLoading: computed(() => state.isAffiliatedCustomersLoading),
    /** Why no list has ever come. */
    failure: computed(() => {
      // With a held filter there is a list to show, so a failed reload is not reported here;
      // during a retry the failure is hidden too.
      const isOver = !state.isAffiliatedCustomersLoading && !state.affiliatedCustomersFilter
      return isOver ? state.affiliatedCustomersFailure : null
    }),
    retry: () => load(),
    periods: computed(() => getters.dateRangeFilterOptions),
    codes: computed(() => [
      { value: allCodes, label: $t('DUV2_AFFILIATE_ALL_BONUS_CODES') },
      ...getUsedCodes(state.affiliatedCustomers).map((code) => ({ value: code, label: code })),
    ]),
    rows: computed(() => getRegistrationRows(state.affiliatedCustomers, bonusCode.value)),
    onTabClick,
    onDateFilterChange,
    onBonusCodesFilterChange,
  }
}
