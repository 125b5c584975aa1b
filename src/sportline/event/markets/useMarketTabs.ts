import { isPrerendering } from '@/core/env'
import type { MarketGroup } from '@/sportline/data'
import { computed, shallowReadonly, shallowRef, watch, type Ref } from 'vue'
import { MarketsTabId } from './marketGroups'

export interface MarketTabsSource {
  marketGroups: Readonly<Ref<readonly MarketGroup[]>>
  isLoaded: () => boolean
  hasStatistic: () => boolean
  /** On a wide screen the statistics stand beside the markets, and are no tab. */
  doShowInlineStatisticSwitch: Readonly<Ref<boolean>>
}

const statisticTabId: string = MarketsTabId.Statistic

/** Which tab of the markets list is chosen. It holds through updates for as long as its group is offered. */
export function useMarketTabs({ marketGroups, isLoaded, hasStatistic, doShowInlineStatisticSwitch }: MarketTabsSource) {
  const selectedTabId = shallowRef<string>(MarketsTabId.All)
  const isStatisticSelected = shallowRef(false)
  const selectedGroup = computed(() => marketGroups.value.find(({ id }) => id === selectedTabId.value))

  function setSelectedTabId(id: string): void {
    if (id === statisticTabId) {
      isStatisticSelected.value = true
      return
    }
    selectedTabId.value = id
    if (!doShowInlineStatisticSwitch.value) isStatisticSelected.value = false
  }

  watch(selectedGroup, (group) => {
    if (!group) selectedTabId.value = MarketsTabId.All
  })
  watch(
    isLoaded,
    (loaded) => {
      const first = marketGroups.value[0]
      if (loaded && first && !selectedGroup.value && !isPrerendering()) selectedTabId.value = first.id
    },
    { immediate: true },
  )

  const displayedMarketGroupTabId = computed(() =>
    !doShowInlineStatisticSwitch.value && isStatisticSelected.value && hasStatistic()
      ? MarketsTabId.Statistic
      : selectedTabId.value,
  )

  return {
    /** None while all markets are shown. */
    selectedGroup,
    isStatisticSelected: shallowReadonly(isStatisticSelected),
    displayedMarketGroupTabId,
    setSelectedTabId,
  }
}
