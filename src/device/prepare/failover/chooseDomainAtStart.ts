import { getBackupConfig, setBackupEnabled } from '@/device/plugins'
import { domainStorage, type DomainStorage } from './domainStorage'

/** Sees to it, before the first request, that there is a back end which answers, if that is switched on. */
export async function chooseDomainAtStart({ storage }: { storage: DomainStorage } = { storage: domainStorage }) {
  const choice = await storage.readChoice()
  if (choice !== undefined) setBackupEnabled(choice)
  if (!getBackupConfig().isEnabled) return
  const { findLivingDomain } = await import('./failover')
  await findLivingDomain(storage)
}
