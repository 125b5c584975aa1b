import type { LiveChatOpenReply } from '../client/replies'
import { LiveChatMode } from './LiveChatMode'

/** The previous chat is shown first, unless the customer is just leaving it for a new one. */
export function getOpenMode(reply: LiveChatOpenReply, isFromPreviousChat: boolean): LiveChatMode {
  if (reply.result !== 'OK') return LiveChatMode.busy
  if (reply.lastChat && !reply.chatActive && !isFromPreviousChat) return LiveChatMode.preopened
  if (!reply.supportActive) return LiveChatMode.busy
  return reply.chatActive ? LiveChatMode.started : LiveChatMode.opened
}
