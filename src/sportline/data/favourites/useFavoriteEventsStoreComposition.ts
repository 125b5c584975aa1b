import { computed, shallowRef, watch } from 'vue'
import { sumSportEventsCounters } from '../tree/counters'
import { sharedComputed } from '../tree/share'
import type { SportElement } from '../tree/types'
import type { BackgroundFavoritesSource } from './enums'
import { useCustomerFavorites } from './useCustomerFavorites'

function keepRegionFamily(sports: readonly SportElement[], family: string): SportElement[] {
  return sports.flatMap((sport) => {
    const regions = sport.regions.filter(({ region }) => region.regionFamily === family)
    return regions.length > 0 ? { ...sport, regions, counters: sumSportEventsCounters(regions) } : []
  })
}

/** The favourites tab in the store of a line page. */
export function useFavoriteEventsStoreComposition({
  backgroundFavoritesId,
  prepareEventsList,
}: {
  backgroundFavoritesId: BackgroundFavoritesSource
  /** Cuts all favourites to those that the page shows. */
  prepareEventsList: (list: readonly SportElement[]) => readonly SportElement[]
}) {
  const favorites = useCustomerFavorites()
  /** Null for all regions. */
  const selectedFamily = shallowRef<string | null>(null)

  const favoriteEventsFullList = sharedComputed<readonly SportElement[]>(() => {
    const list = favorites.fullCustomerSportEventsList.value
    return list ? prepareEventsList(list) : []
  })
  const favoriteEventsListForDisplay = sharedComputed(() =>
    selectedFamily.value
      ? keepRegionFamily(favoriteEventsFullList.value, selectedFamily.value)
      : favoriteEventsFullList.value,
  )

  /** Call it once, when the page's store is made. */
  function onInit(): void {
    // A chosen region whose last favourite has gone would leave the tab empty.
    watch(
      () => selectedFamily.value !== null && favoriteEventsListForDisplay.value.length === 0,
      (isGone) => {
        if (isGone) selectedFamily.value = null
      },
      { immediate: true },
    )
  }

  return {
    favoriteEventsFullList,
    favoriteEventsListForDisplay,
    favoriteSelectedRegionFamily: computed(() => selectedFamily.value),
    onInit,
    initialRequests: favorites.initialRequests,
    setBackgroundUpdateEnabled: (isOn: boolean): void =>
      favorites.setIsBackgroundIdsUpdateAvailable(backgroundFavoritesId, isOn),
    setFavoriteSelectedRegionFamily: (family: string | null): void => {
      selectedFamily.value = family
    },
  }
}
