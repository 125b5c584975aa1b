import { logger } from '@/core/logging'
import { setMirrors } from '@/device/links'
import { getOverHttp } from '@/device/phone'
import { getBackupConfig, getNativeAppConfig, setBackupEnabled, updateAppOrigin } from '@/device/plugins'
import { setVerifiedDomain } from './activeDomain'
import { readBackupLists } from './backupLists'
import { DomainScheme, priorityOf, rankDomains, toHttpsOrigin, type DomainRecord } from './domainRecords'
import { domainStorage, type DomainStorage } from './domainStorage'
import { setDomainUpdated } from './domainUpdated'

/** True when our back end answers there. A provider's page about a blocked site does not pass. */
export async function checkDomain(domain: string): Promise<boolean> {
  try {
    const { status, body } = await getOverHttp(`${domain}${getNativeAppConfig().api2PublicUrl}/time`)
    return status === 200 && typeof JSON.parse(body) === 'number'
  } catch {
    return false
  }
}

/** Finds a back end that answers. Where none does, everything stays as it is. */
export async function findLivingDomain(storage: DomainStorage): Promise<void> {
  const { domainBackupSchemes } = getBackupConfig()
  const domains = await refreshDefaultDomain(storage)
  noteMirrors(domains)
  const ranked = rankDomains(domains, domainBackupSchemes)
  const storedActive = await storage.readActive()
  const active = ranked.find(({ domain }) => domain === storedActive)?.domain ?? getNativeAppConfig().appDefaultOrigin
  updateAppOrigin(active)
  if (await checkDomain(active)) {
    setVerifiedDomain(active)
    return
  }
  if (!navigator.onLine) return

  const next =
    (await findAlive(ranked.filter(({ domain }) => domain !== active))) ?? (await findInLists(domains, storage))
  if (!next) return
  logger.info('[Domains] Another domain takes over', { domain: next })
  setActive(next)
  await storage.saveActive(next)
}

/**
 * Has the next start go over to the domain that the server has set up for this customer. A visit ends on the domain on
 * which it began: a payment or a bet may be under way. Never fails.
 */
export async function handleDomainUpdates(
  { personalDomain }: { personalDomain: string },
  storage: DomainStorage = domainStorage,
): Promise<void> {
  try {
    const { isEnabled, domainBackupSchemes } = getBackupConfig()
    const priority = priorityOf(DomainScheme.PERSONAL, domainBackupSchemes)
    const domain = toHttpsOrigin(personalDomain.includes('://') ? personalDomain : `https://${personalDomain}`)
    if (!isEnabled || priority < 0 || !domain) return

    const domains = await storage.readDomains()
    await keepPersonalDomain(domain, domains, storage)

    const { appOrigin } = getNativeAppConfig()
    const activeScheme = domains.find((record) => record.domain === appOrigin)?.scheme ?? DomainScheme.DEFAULT
    // Each record of the customer names it again.
    if (domain === appOrigin || domain === (await storage.readActive())) return
    if (priority < priorityOf(activeScheme, domainBackupSchemes)) return
    // Unchecked, a dead one would be left at the next start and taken again at the next login, for ever.
    if (!(await checkDomain(domain))) return

    await storage.saveActive(domain)
    setDomainUpdated(true)
  } catch (error) {
    logger.warn('[Domains] Failed to take the personal domain over', error)
  }
}

/**
 * Keeps the domains that the back end in force names for hard times, and forgets those that it names no longer: somebody
 * else may own them by now, and would be sent the saved logins.
 */
export async function setReserveDomains(
  named: readonly unknown[],
  storage: DomainStorage = domainStorage,
): Promise<void> {
  const domains = new Set(named.flatMap((value) => toHttpsOrigin(value) ?? []))
  if (!getBackupConfig().isEnabled) return setMirrors([...domains])
  const known = await storage.readDomains()
  for (const { domain, scheme } of known) {
    const isGivenUp = scheme === DomainScheme.RESERVE && !domains.has(domain)
    if (isGivenUp && domain !== getNativeAppConfig().appOrigin) await storage.removeDomain(domain)
  }
  for (const domain of domains) {
    const isKnown = known.some((record) => record.domain === domain)
    if (!isKnown) await storage.saveDomain({ domain, scheme: DomainScheme.RESERVE })
  }
  noteMirrors(await storage.readDomains())
}

/** The customer's or developer's own switch goes before the build's, also after a restart. */
export async function chooseBackup(isEnabled: boolean): Promise<void> {
  setBackupEnabled(isEnabled)
  await domainStorage.saveChoice(isEnabled)
}

export function readKnownDomains(): Promise<DomainRecord[]> {
  return domainStorage.readDomains()
}

const noteMirrors = (records: readonly DomainRecord[]) => setMirrors(records.map(({ domain }) => domain))

function setActive(domain: string): void {
  updateAppOrigin(domain)
  setVerifiedDomain(domain)
  setDomainUpdated(true)
}

/** The build's own domain is the one record of its scheme, also after an update of the application. */
async function refreshDefaultDomain(storage: DomainStorage): Promise<DomainRecord[]> {
  const { appDefaultOrigin } = getNativeAppConfig()
  const stored = await storage.readDomains()
  const outdated = stored.filter(({ domain, scheme }) => scheme === DomainScheme.DEFAULT && domain !== appDefaultOrigin)
  for (const { domain } of outdated) await storage.removeDomain(domain)
  const others = stored.filter((record) => !outdated.includes(record) && record.domain !== appDefaultOrigin)
  const own: DomainRecord = { domain: appDefaultOrigin, scheme: DomainScheme.DEFAULT }
  await storage.saveDomain(own)
  return [...others, own]
}

async function keepPersonalDomain(
  domain: string,
  domains: readonly DomainRecord[],
  storage: DomainStorage,
): Promise<void> {
  const { appOrigin, appDefaultOrigin } = getNativeAppConfig()
  // It belongs to one customer: the next one's takes its place. The one in force stays until another has proved itself.
  const earlier = domains.filter(({ scheme }) => scheme === DomainScheme.PERSONAL)
  for (const record of earlier) {
    if (record.domain !== domain && record.domain !== appOrigin) await storage.removeDomain(record.domain)
  }
  if (domain !== appDefaultOrigin) {
    await storage.saveDomain({ domain, scheme: DomainScheme.PERSONAL })
  }
}

async function findInLists(known: readonly DomainRecord[], storage: DomainStorage): Promise<string | undefined> {
  const listed = await readBackupLists()
  const added = listed.filter(({ domain }) => !known.some((record) => record.domain === domain))
  const asked = rankDomains(added, getBackupConfig().domainBackupSchemes)
  const living = await findAlive(asked)
  // The others would be asked at every start from now on.
  for (const record of asked) if (record.domain === living) await storage.saveDomain(record)
  return living
}

/** All are asked at once; the first of the list that answers wins, however slow the ones behind it are. */
async function findAlive(ranked: readonly DomainRecord[]): Promise<string | undefined> {
  const checks = ranked.map(({ domain }) => ({ domain, check: checkDomain(domain) }))
  for (const { domain, check } of checks) {
    if (await check) return domain
  }
  return undefined
}
