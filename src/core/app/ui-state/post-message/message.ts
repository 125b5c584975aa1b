import { isObject, isString } from '@/core/guards'

/** What a bus posts. */
export interface PostMessageBusMessage {
  isSendWithPostMessageBus: true
  eventName: string
  /** The name of the sending bus. */
  initiator: string
  /** The sending page. */
  clientId: string
  payload?: unknown
}

export interface ReceivedMessage {
  eventName: string
  clientId?: string
  payload: unknown
}

/** Pages that do not run the bus write the event's name under `type`, and do not say who they are. */
export function readMessage(data: unknown): ReceivedMessage | undefined {
  if (!isObject(data) || data['isSendWithPostMessageBus'] !== true) return undefined
  const { eventName, clientId, initiator, id, type, payload } = data
  if (isString(eventName) && isString(clientId) && isString(initiator)) return { eventName, clientId, payload }
  return isString(id) && isString(type) ? { eventName: type, payload } : undefined
}

/** Scheme, host and port. The platform has no origin for the schemes of phone applications, so this looks at the parts. */
function toOrigin(address: string): string | undefined {
  try {
    const { protocol, host } = new URL(address)
    return host ? `${protocol}//${host}` : undefined
  } catch {
    return undefined
  }
}

/** Pages without an origin of their own, such as sandboxed frames, match nothing. */
export function isSameOrigin(origin: string, address: string): boolean {
  const known = toOrigin(origin)
  return known !== undefined && known === toOrigin(address)
}
