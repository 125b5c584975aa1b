import { Timer } from '@/core/async'
import { logger } from '@/core/logging'
import { useSiteConfigStore } from '@/core/app/stores/site-config'
import { checkDomain, setReserveDomains, splitList } from '@/device/prepare/failover'
import { toCheckPeriod } from '@/device/services/toCheckPeriod'
import { onScopeDispose, watch } from 'vue'

/** Keeps the domains that the server names for hard times, as long as its settings can still be read. */
export function keepReserveDomains(): void {
  const siteConfig = useSiteConfigStore()
  watch(
    () => siteConfig.mobileBlock,
    (block) => {
      const { mobileReserveDomains: records, mobileReserveDomainsCustom: custom } = block ?? {}
      if (!records && !custom) return
      const named = records?.map(({ domain }) => domain) ?? []
      // An older server sends one string with commas.
      setReserveDomains([...named, ...[custom ?? []].flat().flatMap(splitList)]).catch((error: unknown) =>
        logger.warn('[Domains] Failed to keep the reserve domains', error),
      )
    },
    { immediate: true },
  )
}

/** Tells the server from time to time which of its domains this customer can reach. */
export function reportDomains(): void {
  const siteConfig = useSiteConfigStore()
  let timer = 0
  onScopeDispose(() => Timer.clearInterval(timer))
  watch(
    // The settings are read again and again; the interval starts anew only when they have changed.
    () => JSON.stringify(siteConfig.domainsCheckConfig),
    () => {
      Timer.clearInterval(timer)
      const { domains, checkInterval, msgMaxSizeBytes } = siteConfig.domainsCheckConfig
      const period = toCheckPeriod(checkInterval)
      if (!domains?.length || period === undefined) return
      timer = Timer.setInterval(() => void reportOnce(domains, msgMaxSizeBytes ?? undefined), period)
    },
    { immediate: true },
  )
}

async function reportOnce(domains: readonly string[], sizeLimit: number | undefined): Promise<void> {
  const outcomes = await Promise.all(
    domains.map(async (domain) => {
      const isReached = await checkDomain(domain.includes('://') ? domain : `https://${domain}`)
      return `${domain}: ${isReached ? 'ok' : 'failed'}`
    }),
  )
  logger.info(cutToBytes(`[Domains] ${outcomes.join(', ')}`, sizeLimit))
}

function cutToBytes(text: string, limit: number | undefined): string {
  return limit ? new TextDecoder().decode(new TextEncoder().encode(text).subarray(0, limit)) : text
}
