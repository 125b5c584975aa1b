/*
 * Checks the chat's rules without a store or a service: which mode an answer to opening leads to,
 * what a newly received record changes, and how file addresses are completed.
 */
import { expect, it } from 'vitest'
import { getAppOrigin } from '@/api/client'
import { createChatRecord, LiveChatMessageType, LiveChatStatus } from '../client/records'
import { applyRecord } from './applyRecord'
import { getOpenMode } from './openMode'

// Each reply is laid over a usual one with support active and no chat going on. A previous chat is
// shown even while support is away; only a customer coming from it gets "busy". An error or absent
// support outweighs an active chat or an error's last chat.
it.each([
  { reply: { chatActive: true, lastChat: {} }, isFromPrevious: false, mode: 'started' },
  { reply: {}, isFromPrevious: false, mode: 'opened' },
  { reply: { lastChat: {} }, isFromPrevious: false, mode: 'preopened' },
  { reply: { lastChat: {}, supportActive: false }, isFromPrevious: false, mode: 'preopened' },
  { reply: { lastChat: {} }, isFromPrevious: true, mode: 'opened' },
  { reply: { lastChat: {}, supportActive: false }, isFromPrevious: true, mode: 'busy' },
  { reply: { chatActive: true, supportActive: false }, isFromPrevious: false, mode: 'busy' },
  { reply: { result: 'ERROR' as const, lastChat: {} }, isFromPrevious: false, mode: 'busy' },
])('opens $mode for $reply, from the previous chat: $isFromPrevious', ({ reply, isFromPrevious, mode }) => {
  const usual = { result: 'OK' as const, chatActive: false, supportActive: true, chatStatus: LiveChatStatus.ENDED }
  expect(getOpenMode({ ...usual, ...reply }, isFromPrevious)).toBe(mode)
})

const { staff, client } = LiveChatMessageType
const { IN_CHAT, ENDED, TIMEOUT } = LiveChatStatus
/**
 * The uid is the position, so two records share their messages as far as their lists of authors
 * agree, and a longer list means new messages at the end.
 */
const chatOf = (status: LiveChatStatus, ...authors: LiveChatMessageType[]) =>
  createChatRecord({
    status,
    started: 1,
    typing: true,
    conversation: authors.map((messageType, uid) => ({
      uid: String(uid),
      messageType,
      date: 1,
      actionType: '',
      message: 'Hi',
      files: [],
    })),
  })

// The held record is live with one staff message. Three messages and the end give 2 + 1 = 3
// unseen; in a first record the two do not count, which leaves 1, yet they still sound.
it.each([
  { news: 'two answers and the end', now: chatOf(ENDED, staff, staff, staff), isFirst: false, unseen: 3, sounds: true },
  {
    news: 'the same in a first record',
    now: chatOf(ENDED, staff, staff, staff),
    isFirst: true,
    unseen: 1,
    sounds: true,
  },
  { news: 'a message of their own', now: chatOf(IN_CHAT, staff, client), isFirst: false, unseen: 1, sounds: false },
  { news: 'a time-out', now: chatOf(TIMEOUT, staff), isFirst: false, unseen: 1, sounds: false },
])('counts $unseen for $news', ({ now, isFirst, unseen, sounds }) => {
  expect(applyRecord(chatOf(IN_CHAT, staff), now, isFirst)).toMatchObject({ unseen, hasIncomingMessage: sounds })
})

// `toBe` asks for the same object, not an equal one, since unchanged objects are what spares a
// redraw. Both records say "typing", so the false comes from the added message alone.
it('keeps what did not change, and ends the typing notice with a new message', () => {
  const held = chatOf(IN_CHAT, staff)
  expect(applyRecord(held, chatOf(IN_CHAT, staff), false).chat).toBe(held)
  const { chat } = applyRecord(held, chatOf(IN_CHAT, staff, staff), false)
  expect(chat.conversation[0]).toBe(held.conversation[0])
  expect(chat.typing).toBe(false)
})

it('looks on the server for files that are named by their path', () => {
  const [message] = chatOf(IN_CHAT, staff).conversation
  // The first address is a path and gets the app's origin in front; the second is complete and
  // must stay untouched.
  const files = ['/sent/a.png', 'https://files.test/b.png'].map((url) => ({ url, name: 'a.png' }))
  const { conversation } = createChatRecord({ conversation: [{ ...message!, files }] })
  expect(conversation[0]?.files.map(({ url }) => url)).toEqual([`${getAppOrigin()}/sent/a.png`, files[1]?.url])
})
