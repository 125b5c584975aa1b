import { ZetaDspType } from '@/api'
import { getNativeAppConfig } from '@/device/plugins'

export interface RetargetingEntry {
  type: ZetaDspType
  params: readonly { key: string; value: string }[]
}

let readEntries: () => readonly RetargetingEntry[] = () => []

/** The site configuration names who is told what; no entries while retargeting is off. */
export function provideRetargetingEntries(read: () => readonly RetargetingEntry[]): void {
  readEntries = read
}

/** Where the records go is the deployment's business; without an adapter in its settings nothing is sent. */
export function trackRetargeting(kind: ZetaDspType | 'sportsEvent', record: object): void {
  const { retarget } = getNativeAppConfig().analytics
  if (!retarget) return
  if (kind === 'sportsEvent') {
    retarget({ command: 'srt.retargeting', payload: { [kind]: record } })
    return
  }
  for (const { type, params } of readEntries()) {
    if (type !== kind && type !== ZetaDspType.ALL) continue
    retarget({
      command: kind,
      payload: record,
      params: Object.fromEntries(params.map(({ key, value }) => [key, value])),
    })
  }
}
