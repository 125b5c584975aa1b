import { useSyncState } from '@/core/app/stores/modules'
import { useNavigationItemsStore } from '@/core/app/stores/navigation'
import { useRootStore } from '@/core/app/stores/root'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { useWhileShown } from '@/core/utils/dom'
import { useCustomerFavorites, useSportlineSettingsStore, useSportlineSportsTreeStore } from '@/sportline/data'
import { computed, toRef } from 'vue'
import { buildShowcaseTile } from './showcaseTiles'

const zeroMarginId = 'showcase-zero-margin'
const favoritesId = 'showcase-sportline-favorite'

/** The shortcuts of the server's menu, without those that would lead to an empty list. */
export function useShowcaseTiles() {
  const navigation = useNavigationItemsStore()
  const root = useRootStore()
  const siteConfig = useSiteConfigStore()
  const themes = useThemeStore()
  const settings = useSportlineSettingsStore()
  const tree = useSportlineSportsTreeStore()
  const { hasFavoritesOptimistic } = useCustomerFavorites()

  function isShown({ id }: { id: string }): boolean {
    if (id === zeroMarginId) return settings.isZeroMarginEnabled && tree.hasZeroMargin
    return id !== favoritesId || hasFavoritesOptimistic.value
  }

  async function reloadCounters(silent: boolean): Promise<void> {
    if (navigation.showcaseItems.some(({ id }) => id === zeroMarginId)) await tree.reloadZeroMarginCounters({ silent })
  }

  const { pauseSyncState, resumeSyncState } = useSyncState(reloadCounters, toRef(tree, 'zeroMarginUpdateInterval'), {
    suspendedByDefault: true,
  })
  useWhileShown(() => {
    resumeSyncState()
    // At once too, or the tile would push its neighbours aside a whole period after the page has opened.
    void reloadCounters(true)
  }, pauseSyncState)

  return computed(() => {
    const surroundings = {
      theme: themes.theme,
      imageCdnUrl: root.imageCdnUrl,
      isPromotionsHighlightLinkEnabled: siteConfig.isPromotionsHighlightLinkEnabled,
    }
    return navigation.showcaseItems.filter(isShown).map((item) => buildShowcaseTile(item, surroundings))
  })
}
