import { CustomFilter } from '@/sportline/data'
import { computed, shallowRef, type Ref } from 'vue'
import { createGroup, type SegmentGroup } from './segmentGroup'

interface SegmentFilterSources {
  totalCount: Readonly<Ref<number>>
  /** Everything that could fill a tab has come. */
  isComplete: Readonly<Ref<boolean>>
  selectedFilter: Readonly<Ref<string>>
  groupsForDisplay: Readonly<Ref<readonly SegmentGroup[]>>
  hasStreamEvents: Readonly<Ref<boolean>>
  hasFavoritesOptimistic: Readonly<Ref<boolean>>
}

const filtersThatMayBeEmpty: readonly string[] = [CustomFilter.AllEvents, CustomFilter.None]

/** The three fixed tabs of a segment page, and which parts of its groups are shown. */
export function useSegmentFilterGroups(sources: SegmentFilterSources) {
  const { totalCount, isComplete, selectedFilter, groupsForDisplay, hasStreamEvents, hasFavoritesOptimistic } = sources
  const activeTransitionId = shallowRef<string | null>(null)
  /** While the list fades out it still shows the old filter. */
  const shownFilter = computed(() => activeTransitionId.value ?? selectedFilter.value)

  const isTabEmpty = computed(
    () =>
      !filtersThatMayBeEmpty.includes(selectedFilter.value) &&
      !groupsForDisplay.value.some(({ isActive, isEmpty, isEmptyComing }) => isActive && !(isEmpty && isEmptyComing)),
  )

  const createTab = (filter: CustomFilter, isEmpty = false) =>
    Object.freeze({ ...createGroup(filter, filter, selectedFilter.value), isEmpty })

  return {
    allGroupForFilter: computed(() => createTab(CustomFilter.AllEvents, totalCount.value === 0)),
    favoriteGroupForFilter: computed(() =>
      hasFavoritesOptimistic.value ? createTab(CustomFilter.MyFavoriteEvents) : null,
    ),
    streamEventsGroupForFilter: computed(() => (hasStreamEvents.value ? createTab(CustomFilter.Stream) : null)),
    isNeedRedirectFromTab: computed(() => isComplete.value && isTabEmpty.value),
    /** What the selected tab shows may still come. */
    isTabAwaited: computed(() => !isComplete.value && isTabEmpty.value),
    setActiveTransitionId: (id: string | null) => void (activeTransitionId.value = id),
    canShowLiveForGroup: (group: SegmentGroup) => group.allowedForTransitionIds.includes(shownFilter.value),
    canShowPrematchForGroup: (group: SegmentGroup) => group.transitionId === shownFilter.value,
  }
}
