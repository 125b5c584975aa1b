import { logger } from '@/core/logging'

/** Hardly any customer has a domain of their own, so what handles it is loaded for them alone. Never fails. */
export async function handleDomainUpdates(news: { personalDomain: string }): Promise<void> {
  try {
    const failover = await import('@/device/prepare/failover/failover')
    await failover.handleDomainUpdates(news)
  } catch (error) {
    logger.warn('[Domains] Failed to handle the personal domain', error)
  }
}
