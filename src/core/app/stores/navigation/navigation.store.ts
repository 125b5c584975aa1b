import { getNavigationConfig, getPromotionNavigationConfig } from '@/api'
import { getApiClient } from '@/api/client'
import { isObject } from '@/core/guards'
import { useSyncState } from '@/core/app/stores/modules'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { NavigationConfigId } from './NavigationConfigId'
import type { NavigationConfig } from './NavigationItem'

/** An empty field of the server counts as one that it has left out, and an empty entry as none. */
const withoutNull = (_name: string, value: unknown): unknown =>
  Array.isArray(value) ? value.filter((entry) => entry !== undefined) : (value ?? undefined)

/** Entries are not checked one by one: a single field that the server adds would empty the menus. */
function readNavigation(text: string | null): NavigationConfig {
  const navigation: unknown = JSON.parse(text ?? '', withoutNull)
  if (!isObject(navigation)) throw new Error('The navigation configuration is not a record')
  return navigation
}

export const useNavigationStore = defineStore('navigation', () => {
  const navigationConfig = shallowRef<NavigationConfig>({})

  async function fetchConfig(silent = false): Promise<void> {
    const { navigation } = await getNavigationConfig(
      getApiClient(),
      (data) => data.queries.system.getNavigation,
      {},
      { silent },
    )
    navigationConfig.value = readNavigation(navigation)
  }

  async function fetchPromotionsNavigationConfig(silent = false): Promise<void> {
    const { navigation } = await getPromotionNavigationConfig(
      getApiClient(),
      (data) => data.queries.system.getNavigation,
      {},
      { silent },
    )
    const { PROMOTION_CATEGORIES_NAVIGATION: id } = NavigationConfigId
    const { [id]: _old, ...others } = navigationConfig.value
    const { [id]: categories } = readNavigation(navigation)
    navigationConfig.value = { ...others, ...(categories && { [id]: categories }) }
  }
  useSyncState(fetchConfig, 'navigation')

  return { navigationConfig, fetchConfig, fetchPromotionsNavigationConfig }
})
