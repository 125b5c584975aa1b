import { useSyncState } from '@/core/app/stores/modules'
import { useNavigationItemsStore } from '@/core/app/stores/navigation'
import { afterFirstScreen, useRootStore } from '@/core/app/stores/root'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { useThemeStore } from '@/core/app/ui-state/theme'
import { useWhileShown } from '@/core/utils/dom'
import { useCustomerFavorites, useSportlineSettingsStore, type useSportlineSportsTreeStore } from '@/sportline/data'
import { computed, shallowRef, toRef } from 'vue'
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
  const tree = shallowRef<ReturnType<typeof useSportlineSportsTreeStore>>()
  const { hasFavoritesOptimistic } = useCustomerFavorites()

  function isShown({ id }: { id: string }): boolean {
    if (id === zeroMarginId) return settings.isZeroMarginEnabled && Boolean(tree.value?.hasZeroMargin)
    return id !== favoritesId || hasFavoritesOptimistic.value
  }

  async function reloadCounters(silent: boolean): Promise<void> {
    if (!navigation.showcaseItems.some(({ id }) => id === zeroMarginId)) return
    // The first price does not wait for the code of the sports tree. After a failed import the next period tries again.
    await afterFirstScreen()
    const code = await import('@/sportline/data/sports/sportsTree.store').catch(() => undefined)
    tree.value ??= code?.useSportlineSportsTreeStore()
    await tree.value?.reloadZeroMarginCounters({ silent })
  }

  const { pauseSyncState, resumeSyncState } = useSyncState(reloadCounters, toRef(settings, 'sportLineUpdateInterval'), {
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
