import { getBackupConfig, getNativeAppConfig, setBackupEnabled } from '@/device/plugins'
import { domainStorage, type DomainStorage } from './domainStorage'

/** Sees to it, before the first request, that there is a back end which answers, if that is switched on. */
export async function chooseDomainAtStart({ storage }: { storage: DomainStorage } = { storage: domainStorage }) {
  const choice = await storage.readChoice()
  if (choice !== undefined) setBackupEnabled(choice)
  if (!getBackupConfig().isEnabled) return
  const { findLivingDomain } = await import('./failover')
  await findLivingDomain(storage)
}

/**
 * For whoever taps "Retry" in a page. Another domain can take over only while the application starts, so it starts anew
 * when the one in force is silent.
 */
export async function retryOrChangeDomain(retry: () => void, reload = () => location.reload()): Promise<void> {
  if (getBackupConfig().isEnabled && navigator.onLine) {
    const { checkDomain } = await import('./failover')
    if (!(await checkDomain(getNativeAppConfig().appOrigin))) return reload()
  }
  retry()
}
