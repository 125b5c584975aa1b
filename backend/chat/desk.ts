import { randomUUID } from 'node:crypto'
import { keptFor } from '../area.ts'
import type { Customer } from '../customers.ts'
import type { World } from '../world.ts'

export const chatStatus = { incoming: 1, inChat: 2, ended: 3 } as const

export interface ChatFile {
  readonly url: string
  readonly name: string
}

interface ChatEntry {
  readonly uid: string
  readonly date: number
  readonly messageType: 'staff' | 'client' | 'system'
  readonly actionType: string
  readonly message: string
  readonly files: readonly ChatFile[]
}

/** As the client gets it. */
export interface Chat {
  readonly question: string
  readonly started: number
  readonly conversation: ChatEntry[]
  status: number
  typing: boolean
  hasSurvey: boolean
  isInputDisabled: boolean
  isSurveyVisible: boolean
  actions: readonly { type: string; title: string; payload: unknown }[]
  surveyMessage: string
  surveyRating: number
}

/** What the chat service knows of one customer. */
export interface ChatSession {
  readonly token: string
  chat?: Chat
  betId?: string
  /** What the operator has yet to answer by himself, oldest first. */
  unanswered: { readonly text: string; readonly at: number }[]
  /** A person has taken the chat over. */
  isAttended: boolean
  uploads: (ChatFile & { readonly id: number })[]
}

export const chatSessionOf = keptFor<Customer, ChatSession>(() => ({
  token: randomUUID(),
  unanswered: [],
  isAttended: false,
  uploads: [],
}))

export const supportDesk = keptFor((_world: World) => ({
  isOnDuty: true,
  arePromptsShown: true,
  /** Uploaded files, by the secret part of their address. */
  files: new Map<string, Buffer>(),
  /** Letters, opinions and requests for a call, newest first. */
  requests: [] as { title: string; lines: string[] }[],
}))

export const isLive = (chat: Chat | undefined): chat is Chat => chat !== undefined && chat.status < chatStatus.ended

export function addEntry(
  chat: Chat,
  date: number,
  messageType: ChatEntry['messageType'],
  message: string,
  files: readonly ChatFile[] = [],
): void {
  chat.conversation.push({ uid: randomUUID(), date, messageType, actionType: '', message, files })
}

export function endChat(chat: Chat): void {
  Object.assign(chat, { status: chatStatus.ended, typing: false, actions: [], isSurveyVisible: true })
}
