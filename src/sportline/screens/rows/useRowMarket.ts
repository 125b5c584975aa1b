import { defaultMarketColumnsBySport, sharedComputed, type Sport, type SportEvent } from '@/sportline/data'
import { computed, type Ref } from 'vue'
import { alignWithHeadline, getColumnLabels, type ColumnLabel } from './columns/columnLabels'
import { injectMarketColumnSettings, selectMarketTypeForColumn } from './columns/marketColumn'
import { defaultMarketColumnsOptions, placeRunnersInColumns } from './columns/placeRunners'
import { injectListSettings } from './listProviders'
import { buildSlipCaption, toSlipMarket } from './slipItem'

/** The one market that a row shows, and how much more its event offers. */
export function useRowMarket(
  sportEvent: Readonly<Ref<SportEvent>>,
  list: { readonly sport?: Sport | undefined; readonly headlineLabels?: readonly ColumnLabel[] | undefined },
) {
  const listSettings = injectListSettings()
  const marketColumnSettings = injectMarketColumnSettings()

  const actualMarket = computed(() => {
    const { markets } = sportEvent.value
    const { columns, selectedColumnId } = marketColumnSettings()
    const allMarketsTypes = markets.map(({ type }) => type)
    const actualMarketType = selectMarketTypeForColumn({ columns, selectedColumnId, allMarketsTypes })
    return markets.find(({ type }) => type.id === actualMarketType?.id)
  })

  const runnersPlaces = computed(() => {
    const market = actualMarket.value
    if (!market) return []
    const slots = placeRunnersInColumns({ market, sport: list.sport }, defaultMarketColumnsOptions)
    return alignWithHeadline(slots, getColumnLabels(market.type), list.headlineLabels ?? [])
  })

  /** Where the row has no market, the box in its place is as wide as the prices of the rows around it. */
  const marketColumnsCount = computed(
    () =>
      marketColumnSettings().selectedColumnSize ??
      defaultMarketColumnsBySport[list.sport?.representation.family ?? '']?.size ??
      3,
  )

  const remainingCount = computed(() => {
    const { markets = 0, runners = 0 } = sportEvent.value.moreCount
    return listSettings().isUsedMoreRunnersCount
      ? runners - (actualMarket.value?.runners.length ?? 0)
      : markets - (actualMarket.value ? 1 : 0)
  })

  return {
    runnersPlaces,
    marketColumnsCount,
    remainingCount,
    // Every button of the row gets these two, so they must stay the same objects when a price changes.
    slipMarket: sharedComputed(() => actualMarket.value && toSlipMarket(actualMarket.value)),
    slipCaption: sharedComputed(() => buildSlipCaption(sportEvent.value)),
  }
}
