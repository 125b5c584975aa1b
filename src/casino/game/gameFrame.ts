import { getAppOrigin, toServerAddress } from '@/api/client'
import { isSameOrigin } from '@/core/app/ui-state/post-message'
import { isSecureAddress } from '@/core/utils/text'

// Never top navigation: a game must not be able to replace the application.
const basicRights = 'allow-scripts allow-forms allow-popups allow-pointer-lock'
const rightsOfOtherOrigins = `${basicRights} allow-same-origin allow-popups-to-escape-sandbox allow-modals allow-downloads`

export interface FramePolicy {
  sandbox: string
  /** For messages to the frame. A page without an origin of its own can only be reached with "*". */
  targetOrigin: string
}

/** How a game at this address is framed; nothing when the address must not be opened. */
export function getFramePolicy(address: string, pageAddress = document.baseURI): FramePolicy | undefined {
  const target = address ? parse(toServerAddress(address), pageAddress) : undefined
  if (!target) return undefined
  // With the page's origin a game could call the phone's plug-ins, with the server's it could act for the customer.
  const isOwn = [pageAddress, getAppOrigin()].some((own) => isSameOrigin(target.href, own))
  if (isOwn) return { sandbox: basicRights, targetOrigin: '*' }
  return isSecureAddress(target.href) ? { sandbox: rightsOfOtherOrigins, targetOrigin: target.origin } : undefined
}

function parse(address: string, base: string): URL | undefined {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}

/** Whether a message comes from the frame's own window or from one that is nested in it. */
export function isFromFrame({ source }: MessageEvent<unknown>, frame: Window | null | undefined): boolean {
  let sender = source && 'parent' in source ? source : null
  while (sender && sender !== frame) sender = sender.parent === sender ? null : sender.parent
  return sender !== null
}
