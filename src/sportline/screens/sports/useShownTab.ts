import { CustomFilter, isSportFamilyEquals, type SportsListSportElement } from '@/sportline/data'
import { computed, shallowRef, watch, type Ref } from 'vue'

/** Which tab is on screen: the selected one, except that the old one stays while the list fades out. */
export function useShownTab(
  selectedFamily: Readonly<Ref<string | undefined>>,
  sports: Readonly<Ref<readonly SportsListSportElement[]>>,
) {
  const activeTransitionId = shallowRef<string | null>(null)
  const lastShownSportFamily = shallowRef(selectedFamily.value)

  /** A custom filter or the id of a sport; nothing for a sport that the line does not have. */
  function keyOf(family: string | undefined): string | undefined {
    const custom = [CustomFilter.Favorites, CustomFilter.ZeroMargin].find((key) => isSportFamilyEquals(key, family))
    return custom ?? sports.value.find(({ sport }) => isSportFamilyEquals(sport, family))?.sport.id
  }

  function onChangeTransitionId(id: string | null): void {
    activeTransitionId.value = id
    lastShownSportFamily.value = selectedFamily.value
  }

  // After the drawing, in which a fade begins if there is one: else the old tab would be made anew only to fade out.
  watch(selectedFamily, (family) => (lastShownSportFamily.value = family), { flush: 'post' })

  const shownKey = computed(() => activeTransitionId.value ?? keyOf(lastShownSportFamily.value))

  return {
    shownKey,
    isShownTabActive: computed(() => shownKey.value === keyOf(selectedFamily.value)),
    onChangeTransitionId,
  }
}
