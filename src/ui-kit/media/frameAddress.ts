import { toServerAddress } from '@/api/client'
import { buildQueryString } from '@/core/async'
import { IframeHeightMode } from '@/core/app/ui-state/frame-widgets'

export interface FrameAddressOptions {
  src: string
  /** One name and value each; a value that is empty adds nothing. Callers encode the values that need it. */
  parameters?: readonly Readonly<Record<string, unknown>>[]
  hasAutoHeight?: boolean | undefined
  hasFullHeight?: boolean | undefined
}

export function buildFrameAddress({ src, parameters = [], hasAutoHeight, hasFullHeight }: FrameAddressOptions): string {
  const query: Record<string, unknown> = {}
  if (hasAutoHeight) query[IframeHeightMode.AutoHeight] = '1'
  if (hasFullHeight) query[IframeHeightMode.FullHeight] = '1'
  for (const parameter of parameters) {
    const [name, value] = Object.entries(parameter)[0] ?? []
    if (name && value) query[name] = value
  }
  if (!src || isScript(src)) return ''
  const address = toServerAddress(src)
  const added = buildQueryString(query)
  if (!added) return address

  const [page = '', fragment = ''] = address.split(/(?=#)/, 2)
  const separator = page.endsWith('?') ? '' : page.includes('?') ? '&' : '?'
  return `${page}${separator}${added}${fragment}`
}

/** Such an address would run in the application itself, with all its rights. */
function isScript(address: string): boolean {
  try {
    return new URL(address, 'https://page').protocol === 'javascript:'
  } catch {
    return false
  }
}
