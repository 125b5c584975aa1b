/*
 * Derives the region tabs of the favourites page from the favourites themselves, so they follow
 * each change of the list or of the selected family. The selection belongs to the owner: a click
 * only reports a family, or null for all, and the active marks come back through the props.
 */
import { useI18n } from '@/core/app/i18n'
import { SportSegmentId, type Region, type SportElement } from '@/sportline/data'
import { computed, type Ref } from 'vue'

export interface FavoriteRegionTab {
  key: string
  title: string
  isActive: boolean
  isCyberSport: boolean
  /** Absent on the tab of all regions. */
  region?: Region
  onClick: () => void
}

/** One tab for each region family among the favourites, behind one for all. A single family needs no choice. */
export function useFavoriteRegionsTabs(
  props: { readonly selectedRegionFamily?: string | null | undefined },
  { selectRegionFamily }: { selectRegionFamily: (family: string | null) => void },
  favorites: Readonly<Ref<readonly SportElement[]>>,
) {
  const { $t } = useI18n()

  const favoriteRegionsTabs = computed<FavoriteRegionTab[]>(() => {
    const tabs = new Map<string, FavoriteRegionTab>()
    for (const { sport, regions } of favorites.value) {
      for (const { region } of regions) {
        const family = region.regionFamily
        // The first region met gives the family its title and region, and the map keeps the tabs
        // in that order.
        if (tabs.has(family)) continue
        tabs.set(family, {
          key: family,
          title: region.name,
          isActive: family === props.selectedRegionFamily,
          isCyberSport: sport.segment.id === SportSegmentId.CyberSport,
          region,
          onClick: () => selectRegionFamily(family),
        })
      }
    }
    if (tabs.size < 2) return []

    const allRegions = {
      key: 'all-favorites-regions-tab',
      title: $t('JSP_SPORT_NAV_DEFAULT_REGION'),
      isActive: !props.selectedRegionFamily,
      isCyberSport: false,
      onClick: () => selectRegionFamily(null),
    }
    return [allRegions, ...tabs.values()]
  })

  // The index is -1 when there are no tabs, or when the selected family is no longer among the
  // favourites.
  return {
    favoriteRegionsTabs,
    activeTabIndex: computed(() => favoriteRegionsTabs.value.findIndex(({ isActive }) => isActive)),
  }
}

export function getRegionFamilyFlagName(region: Region): string {
  return region.regionFamily.toLowerCase()
}
