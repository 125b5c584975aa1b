import { useBannersStore } from '@/content'
import { noop, sleep } from '@/core/async'
import { loadRouteFile } from '@/shell/router/viewRegistry'
import { useRoute } from 'vue-router'

/** The application does not stay away for long because the code of the banners does. */
const longestWait = 2_000

/** What only the first start asks for, whoever has opened the application. */
export function useInitRequests() {
  const route = useRoute()

  /** The banners stand above the page: coming after it, they would push its prices away under a finger. */
  async function loadBannerSection(): Promise<void> {
    if (['hasTopBar', 'isLanding', 'isBlank'].some((kind) => route.meta[kind])) return
    await Promise.race([loadRouteFile('MainBannerSectionRouteComponent').catch(noop), sleep(longestWait)])
    // The frame has asked for the same file, and is answered one task later.
    await sleep(0)
  }

  return { getInitRequests: (): Promise<unknown>[] => [useBannersStore().loadBanners(), loadBannerSection()] }
}
