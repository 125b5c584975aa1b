import { isEqual } from 'lodash-es'
import { isLive, LiveChatMessageType, type LiveChatMessageRecord, type LiveChatRecord } from '../client/records'

export interface ChatChange {
  /** The record to hold from now on. */
  chat: LiveChatRecord
  /** What a customer who is not looking has missed; the chat's end counts as a message. */
  unseen: number
  /** Somebody other than the customer has written. */
  hasIncomingMessage: boolean
}

/** Runs for every message at every poll, so the deep comparison is kept for the few that have files. */
const looksTheSame = (one: LiveChatMessageRecord, other: LiveChatMessageRecord) =>
  one.message === other.message &&
  one.date === other.date &&
  one.messageType === other.messageType &&
  (one.files.length + other.files.length === 0 || isEqual(one.files, other.files))

/**
 * Every poll brings the whole conversation. Messages that did not change stay the same objects, so that a new one
 * draws one bubble. The first record of a chat brings its past, which is no news.
 */
export function applyRecord(held: LiveChatRecord, received: LiveChatRecord, isFirstRecord: boolean): ChatChange {
  const known = new Map(held.conversation.map((entry) => [entry.uid, entry]))
  const conversation = received.conversation.map((entry) => {
    const before = known.get(entry.uid)
    return before && looksTheSame(before, entry) ? before : entry
  })
  const added = Math.max(0, conversation.length - held.conversation.length)
  // The service goes on saying "typing" for a moment after the message has come.
  const chat = { ...received, conversation, typing: received.typing && added === 0 }

  return {
    chat: isEqual(chat, held) ? held : chat,
    unseen: (isFirstRecord ? 0 : added) + (isLive(held) && !isLive(received) ? 1 : 0),
    hasIncomingMessage: conversation.some(
      ({ uid, messageType }) => messageType !== LiveChatMessageType.client && !known.has(uid),
    ),
  }
}
