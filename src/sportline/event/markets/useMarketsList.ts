import { sharedComputed, SportlineType, type SportEventDetails } from '@/sportline/data'
import { computed, shallowRef, watch, type Ref } from 'vue'
import { MarketsLayoutType } from './layout'
import { getOfferedMarketGroups, groupMarkets } from './marketGroups'
import { useClosedMarketGroups } from './useClosedMarketGroups'
import { useMarketTabs } from './useMarketTabs'
import { useStatisticsTime } from './useStatisticsTime'

export interface MarketsListProps {
  sportEvent?: SportEventDetails | null | undefined
  /** Closed groups are remembered for each sport. */
  representationSportFamily?: string | undefined
  /** Until then the markets are those of a preview. */
  isLoaded?: boolean
  isShowingLoadingIndicator?: boolean
  /** A `MarketsLayoutType`. */
  defaultLayoutType?: string | null | undefined
  /** Compact, for a place in another list. */
  isListItem?: boolean
  isMarketGroupsTabsEnabled?: boolean
  /** So many groups are shown until the customer asks for more; all, when absent or 0. */
  defaultMarketsLimit?: number | undefined
  hasStatistic?: boolean
}

const oneColumn: string = MarketsLayoutType.OneColumn

/** Decides which groups the markets list shows, and in which column. */
export function useMarketsList(props: Readonly<MarketsListProps>, hasRoomForTwoColumns: Readonly<Ref<boolean>>) {
  const allMarketsList = computed(() => props.sportEvent?.markets ?? [])
  const isEmptyMarketsList = computed(() => allMarketsList.value.length === 0)
  const isOutright = computed(() => props.sportEvent?.type === SportlineType.Outright)
  const marketGroups = sharedComputed(() =>
    props.isMarketGroupsTabsEnabled && props.isLoaded
      ? getOfferedMarketGroups(props.sportEvent?.marketGroups ?? [], allMarketsList.value)
      : [],
  )

  const allowsTwoColumns = computed(
    () => hasRoomForTwoColumns.value && !(isOutright.value && allMarketsList.value.length <= 1),
  )
  const doShowInlineStatisticSwitch = computed(() => allowsTwoColumns.value && !props.isListItem)
  const isDisplayOneColumnLayout = computed(() => {
    const prefersOne = props.defaultLayoutType ? props.defaultLayoutType === oneColumn : props.isListItem
    return prefersOne || !allowsTwoColumns.value || isOutright.value || isEmptyMarketsList.value
  })

  const tabs = useMarketTabs({
    marketGroups,
    isLoaded: () => props.isLoaded ?? false,
    hasStatistic: () => props.hasStatistic ?? false,
    doShowInlineStatisticSwitch,
  })
  const isDisplayStatistic = computed(() =>
    Boolean(props.isLoaded && props.hasStatistic && (tabs.isStatisticSelected.value || isEmptyMarketsList.value)),
  )
  useStatisticsTime(isDisplayStatistic)

  // Once there, the strip stays: the prices must not move under the finger when a group or the statistics go.
  const doShowTabs = computed(() => !isEmptyMarketsList.value && hadTabs.value)
  const hadTabs = shallowRef(false)
  watch(
    () => props.isLoaded && !isEmptyMarketsList.value && (props.hasStatistic || marketGroups.value.length > 0),
    (hasTabs) => (hadTabs.value ||= Boolean(hasTabs)),
    { immediate: true },
  )

  const closed = useClosedMarketGroups(() => props.representationSportFamily)
  const groups = sharedComputed(() => {
    const typeIds = tabs.selectedGroup.value?.marketTypeIds
    const markets = allMarketsList.value.filter(({ type }) => !typeIds || typeIds.includes(type.id))
    return groupMarkets(markets, closed.closedMarketGroups.value)
  })

  const groupsByKey = computed(() => new Map(groups.value.map((group) => [group.key, group])))

  const isMoreMarketsClicked = shallowRef(false)
  const limit = computed(() => (!isMoreMarketsClicked.value && props.defaultMarketsLimit) || Infinity)

  /** Each is a list of group keys, or null for the place of the statistics. */
  const columns = computed(() => {
    const shown = groups.value.slice(0, limit.value).map(({ key }) => key)
    if (isDisplayOneColumnLayout.value) return [isDisplayStatistic.value ? null : shown]
    if (isDisplayStatistic.value) return [shown, null]
    return [0, 1].map((column) => shown.filter((_, index) => index % 2 === column))
  })

  return {
    ...tabs,
    marketGroups,
    columns,
    findGroup: (key: string) => groupsByKey.value.get(key),
    doShowTabs,
    doShowInlineStatisticSwitch,
    isDisplayStatistic,
    isDisplayOneColumnLayout,
    hasAnyGroups: computed(() => groups.value.length > 0),
    isMoreMarketButtonVisible: computed(() => groups.value.length > limit.value),
    showMoreMarkets: () => void (isMoreMarketsClicked.value = true),
    toggleGroup: closed.toggleMarketGroupClosedStateInTheStorage,
  }
}
