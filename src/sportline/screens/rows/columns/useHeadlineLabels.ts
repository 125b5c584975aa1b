import { sharedComputed, type MarketType } from '@/sportline/data'
import { inject } from 'vue'
import { getHeadlineLabels } from './columnLabels'
import {
  emptyMarketColumnSettings,
  MarketTypeSelectionInjectionKey,
  type GetMarketColumnSettings,
} from './marketColumn'

/**
 * The labels of a league's headline, which its rows take as `headlineLabels`. A component that provides the column
 * choice itself cannot inject it, and passes it.
 */
export function useHeadlineLabels(
  getMarketTypes: () => readonly MarketType[] | undefined,
  marketColumnSettings = inject<GetMarketColumnSettings>(
    MarketTypeSelectionInjectionKey.GetSelectMarketTypeSettingsMethod,
    () => emptyMarketColumnSettings,
  ),
) {
  return sharedComputed(() => {
    const marketTypes = getMarketTypes()
    return marketTypes ? getHeadlineLabels(marketTypes, marketColumnSettings()) : []
  })
}
