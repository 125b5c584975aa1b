import type { SiteConfig } from '@/api'
import { getApiClient } from '@/api/client'
import { useSiteConfigStore } from '@/core/stores/site-config'
import { vi } from 'vitest'

/** For tests: the server's settings, as if they had just arrived. */
export async function receiveSiteConfig(blocks: { [Name in keyof SiteConfig]?: Partial<SiteConfig[Name]> }) {
  vi.spyOn(getApiClient(), 'requestGraphql').mockImplementation(
    async (_, __, select) => select({ queries: { system: { siteConfig: { ts: 1, data: blocks } } } }).data,
  )
  await useSiteConfigStore().updateSiteConfigSettings()
}
