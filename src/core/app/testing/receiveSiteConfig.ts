import type { SiteConfig } from '@/api'
import { stubOperations } from '@/api/client/testing/stubOperations'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { getNativeAppConfig } from '@/device/plugins'
import { vi } from 'vitest'

export type SiteConfigBlocks = { [Name in keyof SiteConfig]?: Partial<SiteConfig[Name]> }

/** For tests: the server's settings, as if they had just arrived. Gives what is sent to the server from then on. */
export async function receiveSiteConfig(blocks: SiteConfigBlocks) {
  const config = getNativeAppConfig()
  const { calls } = stubOperations({
    getSiteConfigSettings: () => blocks,
    // Left unanswered: tests set what they need of it.
    getRootSettings: () => new Promise(() => {}),
    getTranslations: () => ({ translations: [] }),
    setCoookie: () => ({ cookies: [] }),
  })
  vi.stubGlobal('NativeApp', { config })
  await useSiteConfigStore().updateSiteConfigSettings()
  return calls
}
