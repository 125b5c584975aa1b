/*
 * Keeps the banner groups from the server for the whole application, and hands their loading to
 * useSyncState under the name banners.
 */
import { getBanners, type BannerGroup, type GetBannersData } from '@/api'
import { getApiClient } from '@/api/client'
import { useSyncState } from '@/core/app/stores/modules'
import { defineStore } from 'pinia'
import { shallowRef } from 'vue'
import { isBannerGroup } from './isBannerGroup'

export const useBannersStore = defineStore('banners', () => {
  const bannerGroups = shallowRef<readonly BannerGroup[]>([])

  async function loadBanners(): Promise<void> {
    const answer: Partial<GetBannersData> | null = await getBanners(
      getApiClient(),
      (data) => data.queries.banners.getBanners,
      {},
      { silent: true },
    )
    // An answer without a list leaves the former groups in place, while an empty list clears them.
    if (answer?.bannerGroups) bannerGroups.value = answer.bannerGroups.filter(isBannerGroup)
  }
  useSyncState(loadBanners, 'banners')

  return { bannerGroups, loadBanners }
})
