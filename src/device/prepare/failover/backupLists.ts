import { logger } from '@/core/logging'
import { getOverHttp } from '@/device/phone'
import { getBackupConfig, getNativeAppConfig } from '@/device/plugins'
import { splitList, toHttpsOrigin, type DomainRecord } from './domainRecords'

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
    return (Array.isArray(list) ? list : []).flatMap((entry) => {
      const domain = toHttpsOrigin(entry)
      return domain ? [{ domain, scheme: kind }] : []
    })
  } catch (error) {
    logger.info('[Domains] No backup list', error)
    return []
  }
}
