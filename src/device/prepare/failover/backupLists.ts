import { logger } from '@/core/logging'
import { getOverHttp } from '@/device/phone'
import { getBackupConfig, getNativeAppConfig } from '@/device/plugins'
import { splitList, toHttpsOrigin, type DomainRecord } from './domainRecords'

/** All are asked at once, and a list from outside may be of any length. Each has its own share: one may be all dead. */
const mostOfOneList = 20

/**
 * Further domains from the build's own list storage. Lists from elsewhere are never read: the saved login goes to the
 * domain that wins.
 */
export async function readBackupLists(): Promise<DomainRecord[]> {
  const { env, appBuildId, appStore, appSkin } = getNativeAppConfig()
  const { storage, listKinds } = getBackupConfig()
  const lists = splitList(storage)
    .filter((base) => base.startsWith('https://'))
    .flatMap((base) =>
      listKinds.map((kind) => ({ kind, url: `${base}/${env}/${[appBuildId, appStore, appSkin].join('-')}.${kind}` })),
    )
  return (await Promise.all(lists.map(readList))).flat()
}

async function readList({ url, kind }: { url: string; kind: string }): Promise<DomainRecord[]> {
  try {
    const { status, body } = await getOverHttp(url)
    const list: unknown = status === 200 ? JSON.parse(body) : []
    const domains = (Array.isArray(list) ? list : []).flatMap((entry) => toHttpsOrigin(entry) ?? [])
    return domains.slice(0, mostOfOneList).map((domain) => ({ domain, scheme: kind }))
  } catch (error) {
    logger.info('[Domains] No backup list', error)
    return []
  }
}
