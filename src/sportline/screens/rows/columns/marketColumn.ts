/*
 * Keeps the user's choice of a market column for a block and derives from it the market type that
 * the block shows. The block calls `provideMarketColumn` during setup, which holds the chosen id
 * and provides a getter for the settings and a function that changes the choice. Components below
 * inject these, so a choice made in a headline reaches the rows through the shared ref.
 */
import { injectAction } from '@/core/utils/dom'
import type { MarketsColumn, MarketType, MarketTypeSign } from '@/sportline/data'
import { computed, provide, shallowReadonly, shallowRef, toValue, type MaybeRefOrGetter } from 'vue'

/** What a block hands down to its headlines and rows. */
export enum MarketTypeSelectionInjectionKey {
  SelectMarketTypeSettings = 'SelectMarketTypeSettings',
  /**
   * Provider and consumer meet by these string values, so both sides must use the same member.
   */
  GetSelectMarketTypeSettingsMethod = 'GetSelectMarketTypeSettingsMethod',
  SelectMarketTypeMethod = 'SelectMarketTypeMethod',
  /**
   * The title keys are optional: headlines fall back to the plain names when no page provides
   * them.
   */
  GetRegionTitleMethod = 'GetRegionTitleMethod',
  GetLeagueTitleMethod = 'GetLeagueTitleMethod',
}

export interface MarketTypeSelectionSettings {
  /** Null stands for the first column. */
  selectedColumnId: string | null
  /** Of the market type that the block shows in this column. */
  selectedColumnSize: number | null
  /**
   * Null, like the size, when no market type fits the column.
   */
  selectedColumnSign: MarketTypeSign | null
  columns: readonly MarketsColumn[]
}

export interface SelectMarketTypeOptions {
  selectedColumnId: string
}

export type GetMarketColumnSettings = () => MarketTypeSelectionSettings
export type SelectMarketType = (options: SelectMarketTypeOptions) => void

/**
 * Serves as a fallback where no block provides a choice. With no columns, the selection takes the
 * first market type.
 */
export const emptyMarketColumnSettings: Readonly<MarketTypeSelectionSettings> = {
  selectedColumnId: null,
  selectedColumnSize: null,
  selectedColumnSign: null,
  columns: [],
}

/** The first of the market types, in their own order, that may fill the selected column. */
export function selectMarketTypeForColumn({
  columns,
  selectedColumnId,
  allMarketsTypes,
}: Pick<MarketTypeSelectionSettings, 'columns' | 'selectedColumnId'> & {
  allMarketsTypes: readonly MarketType[]
}): MarketType | null {
  // An id that is null or no longer among the columns falls back to the first column. The result
  // is undefined only when there are no columns.
  const column = columns.find(({ id }) => id === selectedColumnId) ?? columns[0]
  // The market types decide the order, not `marketsPriority`: with types 7, 1, 5 and the
  // priorities 5, 7 the result is 7. Without a column the first type is taken.
  return allMarketsTypes.find(({ id }) => !column || column.marketsPriority.includes(id)) ?? null
}

/** Makes a block the owner of a column choice, which lives as long as the block. */
export function provideMarketColumn(block: {
  marketsColumns: MaybeRefOrGetter<readonly MarketsColumn[]>
  marketsTypes: MaybeRefOrGetter<readonly MarketType[]>
  isMarketTypesSelectionEnabled?: MaybeRefOrGetter<boolean | undefined>
}) {
  // The id stays as chosen even when its column disappears. The first column stands in meanwhile,
  // and the choice applies again if the column comes back.
  const selectedColumnId = shallowRef<string | null>(null)
  const columns = computed(() => toValue(block.marketsColumns))
  const selectedMarketType = computed(() =>
    selectMarketTypeForColumn({
      columns: columns.value,
      selectedColumnId: selectedColumnId.value,
      allMarketsTypes: toValue(block.marketsTypes),
    }),
  )

  // A getter and not a snapshot: a computed or template that calls it reads the refs at that
  // moment and so follows later changes.
  const marketColumnSettings: GetMarketColumnSettings = () => ({
    selectedColumnId: selectedColumnId.value,
    selectedColumnSize: selectedMarketType.value?.columns ?? null,
    selectedColumnSign: selectedMarketType.value?.sign ?? null,
    columns: columns.value,
  })
  const selectMarketType: SelectMarketType = (options) => void (selectedColumnId.value = options.selectedColumnId)

  // What a component provides reaches its descendants but not its own `inject`, which is why the
  // getter is also returned below.
  provide(MarketTypeSelectionInjectionKey.GetSelectMarketTypeSettingsMethod, marketColumnSettings)
  provide(MarketTypeSelectionInjectionKey.SelectMarketTypeMethod, selectMarketType)

  return {
    selectedColumnId: shallowReadonly(selectedColumnId),
    selectedMarketType,
    canSelectMarketType: computed(
      () => Boolean(toValue(block.isMarketTypesSelectionEnabled)) && columns.value.length > 0,
    ),
    marketColumnSettings,
  }
}

/**
 * Hands on the getter itself. Call it inside a computed or a render, since a result stored once
 * does not follow the choice.
 */
export function injectMarketColumnSettings(): GetMarketColumnSettings {
  return injectAction<GetMarketColumnSettings>(MarketTypeSelectionInjectionKey.GetSelectMarketTypeSettingsMethod)
}
